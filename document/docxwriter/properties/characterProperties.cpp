#include "document/docxwriter/package/Package.h"
#include "document/docxwriter/properties/properties.h"
#include "document/model/FieldTable.h"
#include "document/model/properties/characterFields.h"
#include "document/model/tables/highlights.h"

namespace folioport::document {
namespace {

constexpr std::string_view characterSequence[] = {
    "w:rFonts",  "w:b",       "w:bCs",      "w:i",         "w:iCs",     "w:caps",      "w:smallCaps", "w:strike",
    "w:dstrike", "w:outline", "w:shadow",   "w:emboss",    "w:imprint", "w:vanish",    "w:color",     "w:spacing",
    "w:w",       "w:kern",    "w:position", "w:sz",        "w:szCs",    "w:highlight", "w:u",         "w:effect",
    "w:bdr",     "w:shd",     "w:fitText",  "w:vertAlign", "w:rtl",     "w:cs"};
static_assert(Children::covers(characterSequence, characterFields));

void setFont(Children& children, const RtfDocument& document, Number number) {
    const RtfFont* font = document.Fonts.GetFont(number);
    if (font && font->Name.empty()) font = document.Fonts.GetFont(document.Property.DefaultFont);
    if (!font) return;
    const std::string_view name = font->Name.empty() ? std::string_view("Arial") : font->Name;
    for (std::string_view script : {"w:ascii", "w:eastAsia", "w:hAnsi", "w:cs"}) children.set("w:rFonts", script, name);
}

}  // namespace

std::string characterProperties(const RtfDocument& document, const RtfCharProperty& property, FitText fitText) {
    Children children(characterSequence);
    // Size, bold and italic have elements of their own, w:szCs and so on, for the characters of these runs.
    const bool isComplex = property.RightToLeft.isOn() || property.ComplexScript.isOn();
    forEachAttribute(property, [&](std::string_view child, std::string_view attribute, std::string_view value) {
        if (isComplex || !child.ends_with("Cs")) children.set(child, attribute, value);
    });
    setFont(children, document, property.Font);
    if (isComplex) {
        if (property.FontSize.has_value()) children.set("w:szCs", *property.FontSize);
        if (property.Bold.has_value()) children.set("w:bCs", property.Bold.isOn() ? "true" : "false");
        if (property.Italic.has_value()) children.set("w:iCs", property.Italic.isOn() ? "true" : "false");
    }
    if (property.Up.has_value()) {
        children.set("w:position", *property.Up);
    } else if (property.Down.has_value()) {
        children.set("w:position", -*property.Down);
    }
    if (const RtfColor* highlight = document.Colors.GetColor(property.Highlight))
        children.set("w:highlight", HighlightName(*highlight));
    setColor(children, "w:color", "w:val", property.Color, document.Colors);
    if (children.isSet("w:u")) setColor(children, "w:u", "w:color", property.UnderlineColor, document.Colors);
    setBorder(children, "w:bdr", property.Border, document.Colors);
    setShading(children, property.Shading, document.Colors);
    if (fitText.id != 0) {
        children.set("w:fitText", "w:id", fitText.id);
        children.set("w:fitText", "w:val", fitText.width);
    }
    return children.text();
}

void appendRunProperties(Part& part, const Shared<RtfCharProperty>& property) {
    Package& package = part.package;
    const auto make = [&](const RtfCharProperty& record) {
        RtfCharProperty withFont = record;
        if (!record.Font.has_value()) withFont.Font = package.document.Property.DefaultFont;
        const bool isFitted = record.FitText > 0 || record.FitText == -1;
        std::string content = characterProperties(package.document, withFont, isFitted ? package.fitText : FitText());
        return content.empty() ? content : "<w:rPr>" + content + "</w:rPr>";
    };
    if (const Number width = property->FitText; width.has_value()) {
        // Each region has a number of its own, so this text can't be kept.
        if (width > 0) package.fitText = {package.ids.next(IdGenerator::FitText), *width};
        part.xml += make(*property);
    } else {
        part.xml += property.written(make);
    }
}

}  // namespace folioport::document
