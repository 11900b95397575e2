/*
 * Turns borders, shading and colours of the document model into attributes of a child; borders and
 * shadings that are not set add nothing.
 */
#include <algorithm>

#include "document/docxwriter/properties/properties.h"
#include "document/model/properties/borderForms.h"

namespace folioport::document {

// A number for which GetColor finds no colour leaves the attribute out.
void setColor(Children& children, std::string_view child, std::string_view attribute, Number color,
              const RtfColorTable& colors) {
    if (const RtfColor* found = colors.GetColor(color)) children.set(child, attribute, hex(*found));
}

void setBorder(Children& children, std::string_view child, const RtfBorder& border, const RtfColorTable& colors) {
    if (!border.isSet()) return;
    const BorderForm form = borderForm(border);
    children.set(child, "w:val", form.kind);
    if (form.size.has_value()) children.set(child, "w:sz", *form.size);
    constexpr std::int64_t widestSpace = 31;
    // The table of limits in Children has no entry for this attribute, so the bound is kept here:
    // 40 becomes 31.
    if (form.space.has_value()) children.set(child, "w:space", std::min(*form.space, widestSpace));
    if (form.shadow) children.set(child, "w:shadow", "true");
    setColor(children, child, "w:color", border.Color, colors);
}

void setShading(Children& children, const RtfShading& shading, const RtfColorTable& colors) {
    if (!shading.isSet()) return;
    children.set("w:shd", "w:val", shadingName(shading));
    setColor(children, "w:shd", "w:color", shading.ForeColor, colors);
    setColor(children, "w:shd", "w:fill", shading.BackColor, colors);
}

}  // namespace folioport::document
