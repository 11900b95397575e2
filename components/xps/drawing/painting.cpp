/*
 * Paints areas, lines and glyphs by the kind of their brush. A colour or gradient becomes the
 * renderer's brush, which has to be set before the shape is drawn, while tiles are drawn one by
 * one through fillWithTiles. What the renderer cannot stroke or fill directly is turned into an
 * outline and goes through fillArea. Tiles may lead back here, as their visuals are drawn with the
 * same functions.
 */
#include "components/xps/drawing/painting.h"

#include "components/xps/drawing/tiles.h"
#include "graphics/drawing/runOutline.h"

namespace folioport::xps {
namespace {

/// False when it would leave no trace.
bool useColor(const Color& color, const Context& context) {
    // The brush is set even at an alpha of 0; the callers use the answer to leave out the shape or
    // to make its text invisible.
    const std::int32_t alpha = byteOf(color.alpha * context.opacity);
    context.renderer.SetBrushType(IKwRenderer::solidBrush);
    context.renderer.SetBrushColor1(color.bgr());
    context.renderer.SetBrushAlpha1(alpha);
    return alpha > 0;
}

bool useGradient(const GradientBrush& brush, const Box& area, const Context& context) {
    auto gradient = brush.unrolledOver(context.visiblePartOf(area));
    // Without an unrolled gradient for the visible part, its mean colour stands in.
    if (!gradient) return useColor(brush.mean(), context);
    context.work.load.countDetails(gradient->stops.size());
    context.renderer.SetBrushGradient(std::move(gradient));
    context.renderer.SetBrushColor1(brush.mean().bgr());  // for takers that want text in one colour
    context.renderer.SetBrushAlpha1(byteOf(context.opacity));
    return context.opacity > 0;
}

/// False when the renderer has nothing to paint with: tiles are no brush of its own.
bool useBrush(const Brush& brush, const Box& area, const Context& context) {
    if (const auto color = std::get_if<Color>(&brush)) return useColor(*color, context);
    const auto gradient = std::get_if<GradientBrush>(&brush);
    return gradient && useGradient(*gradient, area, context);
}

// Joins the runs into one path and applies the line's turn to the points, so that a brush laid
// over it keeps its own direction.
Path outlineOf(const GlyphLine& line) {
    Path outline;
    for (const graphics::ShapedRun& run : line.runs)
        outline.append(graphics::runOutline(run.view(), inPoints(line.em)), line.turn);
    return outline;
}

}  // namespace

void fillArea(const Path& area, FillRule rule, const Brush& brush, const Context& context) {
    if (const auto tiles = std::get_if<TileBrush>(&brush)) return fillWithTiles(area, rule, *tiles, context);
    if (useBrush(brush, area.bounds(), context))
        graphics::drawPath(context.placedRenderer(), area,
                           rule == FillRule::evenOdd ? IKwRenderer::fillEvenOdd : IKwRenderer::fillNonZero);
}

void strokeLine(const Path& line, const Pen& pen, const Brush& brush, const Context& context) {
    const auto color = std::get_if<Color>(&brush);
    if (!color) {
        // The pen gets its colour from SetPenColor alone, so a gradient or tiles have to fill the
        // area that the stroke covers.
        const Path outline = pen.outlineOf(line, context.toPage, context.visible);
        context.work.load.countDetails(outline.points().size());
        return fillArea(outline, FillRule::nonZero, brush, context);
    }
    const std::int32_t alpha = byteOf(color->alpha * context.opacity);
    // Leaves before the pen is touched, as nothing would show.
    if (alpha == 0) return;
    IKwRenderer& renderer = context.placedRenderer();
    pen.giveTo(renderer);
    renderer.SetPenColor(color->bgr());
    renderer.SetPenAlpha(alpha);
    graphics::drawPath(renderer, line, IKwRenderer::stroke);
}

void fillGlyphs(const GlyphLine& line, const Brush& brush, const Context& context) {
    // A gradient would turn with the glyphs.
    const bool needsOutline = std::holds_alternative<TileBrush>(brush) ||
                              (std::holds_alternative<GradientBrush>(brush) && line.turn != Matrix());
    // The outline carries the paint here, and the glyphs that follow are drawn invisibly, so that
    // the text is still there without being painted twice.
    if (needsOutline) fillArea(outlineOf(line), FillRule::nonZero, brush, context);
    const bool paints = !needsOutline && useBrush(brush, line.bounds(), context);

    IKwRenderer& renderer = context.renderer;
    // Has to come after the painting above, which sets a transform for the outline that lacks the
    // line's turn.
    graphics::setTransform(renderer, line.turn.then(context.toPage));
    renderer.SetFontName(line.family);
    renderer.SetFontStyle(line.style);
    renderer.SetFontSize(inPoints(line.em));
    for (const graphics::ShapedRun& run : line.runs) {
        context.work.load.countDetails(run.glyphs.size());
        renderer.DrawGlyphs(run.view(paints ? GlyphRun::fill : GlyphRun::invisible));
    }
}

// Tiles have to be painted to learn their mean; a gradient knows its own and a colour is its own.
Color meanColorOf(const Brush& brush, const Context& context) {
    if (const auto tiles = std::get_if<TileBrush>(&brush)) return meanOfTile(*tiles, context);
    const auto gradient = std::get_if<GradientBrush>(&brush);
    return gradient ? gradient->mean() : std::get<Color>(brush);
}

}  // namespace folioport::xps
