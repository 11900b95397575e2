/*
 * Caches the shapes that Type 3 glyph procedures paint, so that a later glyph with the same key is
 * only blitted. When begin finds no image, it pushes a frame and returns false; the procedure then
 * runs, setBox may send its painting to a layer of its own, and end pops the frame and stores and
 * blits what that layer holds. Each begin that returned false needs one end, since the frames form
 * a stack.
 */
#include "components/pdfreader/devices/raster/Type3Painter.h"

namespace folioport::pdfreader {
namespace {

using graphics::PixelBox;

constexpr double mostPixelsOfCell = 100 << 10;
constexpr double mostPixelsOfFineCell = 128 * 128;
constexpr int finenessOfSmallGlyphs = 4;

double pixelsIn(const PixelBox& box) { return 1.0 * box.width() * box.height(); }

/// Glyphs overstep the boxes that they tell, so a cell holds the font's box too, unless that makes it large. Empty when
/// the glyph isn't to be kept.
PixelBox cellOfGlyph(const Box& glyphBox, const GrFont& font, Matrix toPixels) {
    // Without the translation the cell is relative to the glyph's origin, so it holds wherever the
    // glyph stands.
    toPixels.e = toPixels.f = 0;
    const auto cellOf = [&](const Box& box) {
        constexpr double margin = 2;
        return box.isEmpty() ? PixelBox() : PixelBox::touchedBy(graphics::grown(toPixels.around(box), margin));
    };
    const auto [left, bottom, right, top] = font.fontBBox();
    const PixelBox own = cellOf(glyphBox), ofFont = cellOf(Box::between({left, bottom}, {right, top}));
    if (own.isEmpty()) return {};
    const PixelBox both = ofFont.united(own);
    // If own is 100 by 100 and both is 120 by 130, 15,600 pixels are within 16,384 and both is
    // taken. If both were 200 by 200, own would be taken alone, as its 10,000 pixels are within
    // 102,400.
    return pixelsIn(both) <= mostPixelsOfFineCell ? both : pixelsIn(own) <= mostPixelsOfCell ? own : PixelBox();
}

}  // namespace

bool Type3Painter::begin(const GrState& state, std::uint32_t code) {
    const Matrix m = state.ctm.then(layers_.top().toPixels());
    // The key leaves out m.e and m.f, so one entry serves every position; blitType3Glyph deals
    // with the fraction of a pixel.
    const SType3FontCache::Key key{state.text.font->id(), code, {float(m.a), float(m.b), float(m.c), float(m.d)}};
    const bool mayBeKept = !state.fill.isPattern() && !state.fill.marksNothing();
    if (SType3Glyph* known = mayBeKept ? cache_.find(key) : nullptr) {
        blitType3Glyph(state, *known);
        return true;
    }
    frames_.push_back({key, state.text.font, m, mayBeKept});
    return false;
}

void Type3Painter::setBox(GrState& state, const Box& box) {
    SType3GlyphFrame& frame = frames_.back();
    const PixelBox cell = frame.mayBeKept ? cellOfGlyph(box, *frame.font, frame.toPixels) : PixelBox();
    // A cell of 30 by 40 pixels gets a layer of 120 by 160, while one of 200 by 100 keeps its
    // size.
    const int fineness = pixelsIn(cell) <= mostPixelsOfFineCell ? finenessOfSmallGlyphs : 1;
    // Puts the glyph's origin at (-cell.left, -cell.top), times the fineness: with cell.left -2
    // and fineness 4 it lies at x = 8, the same origin that end passes to SType3Glyph.
    const Matrix toCell = Matrix::translation(-frame.toPixels.e - cell.left, -frame.toPixels.f - cell.top)
                              .then(Matrix::scaling(fineness, fineness));
    RasterLayer* layer =
        layers_.push(cell.width() * fineness, cell.height() * fineness, toCell, graphics::ModeMono8, false);
    // The frame's cell stays empty here, which tells end that there is no layer to pop.
    if (!layer) return;
    frame.cell = cell;
    frame.fineness = fineness;
    layer->setFineness(fineness);
    layer->endReverseVideo();

    constexpr std::int32_t covered = 0xFFFFFF;
    // The layer records coverage and not colour, so both colours become full white, and the clip
    // bounds become the layer's area taken back through its matrix.
    state.isolate();
    state.clip.bounds = layer->toPixels().inverse().value_or(Matrix()).around(layer->bitmap().box().area());
    state.fill.setColor(covered);
    state.stroke.setColor(covered);
}

void Type3Painter::end(const GrState& state) {
    const SType3GlyphFrame frame = frames_.back();
    frames_.pop_back();
    if (frame.cell.isEmpty()) return;
    const std::unique_ptr<RasterLayer> layer = layers_.pop();
    SType3Glyph glyph(layer->bitmap(), layer->rasterizer().dirtyRect(), -frame.cell.left * frame.fineness,
                      -frame.cell.top * frame.fineness, frame.fineness);
    // The layer must be popped before this, because blitType3Glyph draws on the top one.
    blitType3Glyph(state, cache_.add(frame.key, std::move(glyph)));
}

void Type3Painter::blitType3Glyph(const GrState& state, SType3Glyph& glyph) {
    graphics::SRasterizer& rasterizer = layers_.top().readyToFill(state);
    // Splits a place into a whole pixel and a count of fine steps: 10.3 with fineness 4 gives fine
    // 41, so pixel 10 and fraction 1.
    const auto split = [fineness = glyph.fineness()](double place) {
        const int fine = graphics::pixelAt(place * fineness + 0.5), pixel = graphics::pixelAt(1.0 * fine / fineness);
        return std::pair(pixel, fine - pixel * fineness);
    };
    const auto [x, xFraction] = split(rasterizer.state().matrix.e);
    const auto [y, yFraction] = split(rasterizer.state().matrix.f);
    rasterizer.blitGlyphImage(x, y, glyph.image(xFraction, yFraction));
}

}  // namespace folioport::pdfreader
