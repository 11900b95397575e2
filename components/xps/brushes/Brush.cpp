/*
 * Picks the kind of brush for a property: plain text is read as a colour, an element by its name,
 * and an unlisted name is taken for a solid colour.
 */
#include "components/xps/brushes/Brush.h"

#include "components/xps/markup/values.h"

namespace folioport::xps {

std::optional<Brush> readBrush(const Property& property, Package& package) {
    const Element& brush = property.element;
    if (!brush.node) return Color::read(property.text);
    if (brush.is("LinearGradientBrush") || brush.is("RadialGradientBrush")) return GradientBrush::read(brush);
    if (brush.is("ImageBrush") || brush.is("VisualBrush")) return TileBrush::read(brush, package);
    auto color = Color::read(valueOf(brush.node, "Color"));
    // The other two kinds take in their opacity themselves.
    if (color) color->alpha *= opacityOf(brush.node);
    return color;
}

}  // namespace folioport::xps
