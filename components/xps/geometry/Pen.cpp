/*
 * Reads the form of a stroke from a Path's attributes and passes it on in one of two ways. giveTo
 * sets it on the renderer, which then strokes by itself. outlineOf has the Stroker compute the
 * covered area, for brushes that can only fill.
 */
#include "components/xps/geometry/Pen.h"

#include "components/xps/markup/values.h"
#include "graphics/raster/shapes/Stroker.h"
#include "graphics/raster/shapes/flatten.h"

namespace folioport::xps {
namespace {

IKwRenderer::Cap capNamed(std::string_view name) {
    if (name == "Round" || name == "Triangle") return IKwRenderer::roundCap;
    return name == "Square" ? IKwRenderer::squareCap : IKwRenderer::flatCap;
}

IKwRenderer::Join joinNamed(std::string_view name) {
    return name == "Round" ? IKwRenderer::roundJoin : name == "Bevel" ? IKwRenderer::bevelJoin : IKwRenderer::miterJoin;
}

// The enum values of IKwRenderer are the indices here, so both arrays have to keep the order of
// those enums.
graphics::LineStyle lineStyleOf(const Pen& pen) {
    using namespace graphics;
    constexpr SLineCap caps[] = {CapButt, CapProjecting, CapRound};
    constexpr SLineJoin joins[] = {JoinMiter, JoinBevel, JoinRound};
    LineStyle style{pen.thickness, thinnestStroke, caps[pen.startCap], joins[pen.join], pen.miterLimit};
    style.setDashes(pen.dashes, pen.dashOffset);
    return style;
}

}  // namespace

Pen Pen::read(pugi::xml_node path) {
    Pen pen;
    pen.thickness = std::max(numberOf(path, "StrokeThickness", pen.thickness), 0.0);
    pen.join = joinNamed(valueOf(path, "StrokeLineJoin"));
    pen.miterLimit = std::max(numberOf(path, "StrokeMiterLimit", pen.miterLimit), 1.0);
    pen.dashes = numbersIn(valueOf(path, "StrokeDashArray"));
    // The markup counts dashes in thicknesses: "4 1" at a thickness of 2 becomes 8 and 2. The
    // thickness therefore has to be read before the dashes and their offset.
    for (double& dash : pen.dashes) dash *= pen.thickness;
    pen.dashOffset = numberOf(path, "StrokeDashOffset") * pen.thickness;
    // In a dashed line the dash cap takes the place of both line caps.
    pen.startCap = capNamed(valueOf(path, pen.dashes.empty() ? "StrokeStartLineCap" : "StrokeDashCap"));
    pen.endCap = capNamed(valueOf(path, pen.dashes.empty() ? "StrokeEndLineCap" : "StrokeDashCap"));
    return pen;
}

void Pen::giveTo(IKwRenderer& renderer) const {
    renderer.SetPenSize(thickness);
    renderer.SetPenLineStartCap(startCap);
    renderer.SetPenLineEndCap(endCap);
    renderer.SetPenLineJoin(join);
    renderer.SetPenMiterLimit(miterLimit);
    renderer.SetPenDashStyle(dashes.empty() ? IKwRenderer::solidLine : IKwRenderer::customDashes);
    // The conversion is done on a copy, as the pen keeps its dashes in the units of its thickness.
    std::vector<double> pattern = dashes;
    for (double& dash : pattern) dash = inPoints(dash);
    renderer.PenDashPattern(pattern);
    renderer.SetPenDashOffset(inPoints(dashOffset));
}

Path Pen::outlineOf(const Path& line, const Matrix& toPage, const Box& visible) const {
    // The stroke is computed in pixels of 0.1 mm, so the tolerance is 0.01 mm on the page, however
    // much the element is scaled.
    constexpr double pixelsPerMillimetre = 10, toleranceInPixels = 0.1;
    const Matrix pageToPixels = Matrix::scaling(pixelsPerMillimetre, pixelsPerMillimetre);
    const Matrix toPixels = toPage.then(pageToPixels);
    const auto fromPixels = toPixels.inverse();
    Path outline;
    // A matrix without an inverse, or a line without bounds in pixels, gives an empty outline.
    if (!fromPixels || !graphics::boundsInPixels(line, toPixels)) return outline;
    const graphics::LineStyle style = lineStyleOf(*this);
    // The result goes back to the line's own coordinates, because the caller fills it under the
    // same transform as any other area.
    outline.append(
        graphics::Stroker().outline({line, toPixels, style, toleranceInPixels, pageToPixels.around(visible)}, true),
        *fromPixels);
    return outline;
}

}  // namespace folioport::xps
