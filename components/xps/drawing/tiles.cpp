/*
 * Fills an area with copies of a brush's picture or visual, clipped to that area. The visible part
 * of the area decides which tiles are drawn. When there are too many, the area gets the tile's
 * mean colour, which is found by painting one tile on black and on white and comparing the
 * results. These means are kept in the PageWork by the brush's node, and the chain of contexts
 * tells when a visual uses the brush that it belongs to.
 */
#include "components/xps/drawing/tiles.h"

#include "components/common/paintOnWhite.h"
#include "components/xps/drawing/drawElement.h"
#include "components/xps/drawing/painting.h"

namespace folioport::xps {
namespace {

/// The first column and row of the tiles that reach into a box, and the numbers of both.
Box tilesOver(const Box& box, const TileBrush& brush) {
    // Maps the first viewport to the unit square, so that whole numbers are the edges of tiles.
    // With a viewport 10 wide at 0 and no transform, a box from 15 to 32 reaches from 1.5 to 3.2,
    // which gives 3 tiles from column 1 on. A matrix without an inverse gives no tiles.
    const auto toViewports = Matrix::onto(brush.viewport).then(brush.transform).inverse();
    if (!toViewports || box.isEmpty()) return {};
    if (!brush.repeats) return {0, 0, 1, 1};
    const Box reach = toViewports->around(box);
    return Box::between({std::floor(reach.x), std::floor(reach.y)},
                        {std::ceil(reach.right()), std::ceil(reach.bottom())});
}

// True when the viewbox shows nearly the whole picture, which makes the clip needless. Of a
// picture 100 wide, 99.95 in view is enough. A visual has no such known extent and is clipped.
bool staysInViewbox(const TileBrush& brush) {
    constexpr double rounding = 1e-3;  // of the picture's size
    const Box &whole = brush.pictureBox, seen = whole.intersection(brush.viewbox);
    return brush.picture && seen.width > whole.width * (1 - rounding) && seen.height > whole.height * (1 - rounding);
}

// `place` leads from the viewbox to the tile's place in the outer context. Each copy adds to the
// load, so repeating a small visual is not free.
void drawTile(const TileBrush& brush, const Matrix& place, const Context& outer) {
    outer.work.load.countElements(1);
    Context context(outer, brush.node);
    context.transformBy(place);
    context.opacity *= brush.opacity;
    if (!staysInViewbox(brush)) context.clipTo(Path::rectangle(brush.viewbox));
    if (brush.picture) {
        const Box& box = brush.pictureBox;
        context.renderer.SetBrushType(IKwRenderer::solidBrush);
        context.renderer.SetBrushAlpha1(byteOf(context.opacity));
        context.placedRenderer().DrawPicture(brush.picture, box.x, box.y, box.width, box.height);
    } else {
        context.work.load.countMarkup(brush.visual.node);
        drawVisual(brush.visual, context);
    }
}

Color meanOfPixels(std::span<const std::uint8_t> bgra) {
    constexpr std::size_t pixelSize = 4;
    const double share = 1.0 / byteOf(1) / (bgra.size() / pixelSize);
    Color mean;
    for (; bgra.size() >= pixelSize; bgra = bgra.subspan(pixelSize)) {
        mean.blue += bgra[0] * share;
        mean.green += bgra[1] * share;
        mean.red += bgra[2] * share;
    }
    return mean;
}

// Fits the viewbox to a page of size 1 by 1 and averages its pixels. A viewbox that cannot be
// inverted leaves the bare paper, which meanOfTile then takes for a clear tile.
Color meanOnPaper(const Color& paper, const TileBrush& brush, const Context& outer) {
    constexpr std::int32_t pixelsAcross = 64;
    constexpr Box page{0, 0, 1, 1};
    const auto frame = common::paintOnWhite(pixelsAcross, pixelsAcross, [&](IKwRenderer& painter) {
        painter.SetWidth(page.width);
        painter.SetHeight(page.height);
        const Context context(painter, outer.work, page, {}, &outer);
        fillArea(Path::rectangle(page), FillRule::nonZero, paper, context);
        if (const auto place = Matrix::onto(brush.viewbox).inverse()) drawTile(brush, *place, context);
    });
    return meanOfPixels(frame->Buffer());
}

}  // namespace

void fillWithTiles(const Path& area, FillRule rule, const TileBrush& brush, const Context& outer) {
    constexpr double mostTiles = 10'000;
    const Box tiles = tilesOver(outer.visiblePartOf(area.bounds()), brush);
    // The last check ends the recursion of a visual that is painted with its own brush.
    if (tiles.isEmpty() || outer.opacity == 0 || outer.liesWithin(brush.node)) return;
    // 200 by 100 tiles are 20,000 and become one colour. The second fillArea gets a Color and so
    // does not come back here.
    if (tiles.width * tiles.height > mostTiles) return fillArea(area, rule, meanOfTile(brush, outer), outer);

    Context context(outer, brush.node);
    context.clipTo(area, rule);
    for (int row = 0; row < tiles.height; ++row) {
        for (int column = 0; column < tiles.width; ++column)
            drawTile(brush, brush.placeOfTile(tiles.x + column, tiles.y + row), context);
    }
}

Color meanOfTile(const TileBrush& brush, const Context& context) {
    constexpr Color clear{.alpha = 0}, black{0, 0, 0}, white{1, 1, 1};
    // Not stored in the map, because it holds just for this context and not for the brush
    // elsewhere.
    if (context.liesWithin(brush.node)) return clear;
    std::map<pugi::xml_node, Color>& known = context.work.meanColors;
    if (known.contains(brush.node)) return known[brush.node];

    // The paper shows through as far as the tile is transparent.
    const Color onBlack = meanOnPaper(black, brush, context), onWhite = meanOnPaper(white, brush, context);
    // A tile of half transparent red has a green of 0 on black and 0.5 on white, so alpha is 0.5;
    // its red of 0.5 on black, divided by alpha, is 1 again. An alpha that rounds to 0 is not
    // divided by.
    const double alpha = std::min(1 - (onWhite.green - onBlack.green), 1.0);
    return known[brush.node] = byteOf(alpha) > 0
                                   ? Color{onBlack.red / alpha, onBlack.green / alpha, onBlack.blue / alpha, alpha}
                                   : clear;
}

}  // namespace folioport::xps
