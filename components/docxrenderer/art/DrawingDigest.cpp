/*
 * Reduces a series of drawing calls to one 64-bit number. Each mark handed over first adds the
 * graphics state it depends on, transform and clip before brush and pen, and then its own path,
 * glyphs or picture. The values end in addNumber, which folds them one after another into the
 * shared sum, so the same marks in another order give another sum.
 */
#include "components/docxrenderer/art/DrawingDigest.h"

namespace folioport::docxrenderer {
namespace {

template <class List>
std::string_view bytesOf(const List& list) {
    // The view points into the list itself and serves only for the call that hashes it; the
    // content is hashed, not the address.
    return {reinterpret_cast<const char*>(list.data()), std::span(list).size_bytes()};
}

}  // namespace

void DrawingDigest::addNumber(std::uint64_t number) {
    constexpr std::uint64_t spreading = 0x9E3779B97F4A7C15;
    sum_ = (sum_ ^ number) * spreading;
    // A product carries bits only upwards, so the high half is folded back; otherwise the low bits
    // would never depend on the high bits of earlier numbers.
    sum_ ^= sum_ >> 32;
}

void DrawingDigest::add(const graphics::Path& path) { add(bytesOf(path.steps()), bytesOf(path.points())); }

void DrawingDigest::add(const Picture& picture) {
    add(picture.format, picture.width, picture.height, std::string_view(picture.bytes));
    if (picture.mask) add(*picture.mask);
}

void DrawingDigest::addState() {
    const auto& [a, b, c, d, e, f] = state().transform;
    add(a, b, c, d, e, f);
    // Clips are compared by pointer. Holding the last one keeps its address from being given to
    // another.
    if (state().clip == clip_) return;
    clip_ = state().clip;
    // Tells of the change even when the new clip is null and the loop adds nothing.
    add('c');
    for (const graphics::Clip* clip = clip_.get(); clip; clip = clip->parent.get()) {
        add(clip->rule);
        add(clip->path);
    }
}

void DrawingDigest::addBrush() {
    const graphics::CBrush& brush = state().brush;
    add(brush.color1, brush.alpha1);
    const Gradient* gradient = brush.gradient();
    if (!gradient) return;
    const auto& [radial, extendStart, extendEnd, x0, y0, r0, x1, y1, r1, matrix, stops] = *gradient;
    add(radial, extendStart, extendEnd, x0, y0, r0, x1, y1, r1, bytesOf(matrix), bytesOf(stops));
}

void DrawingDigest::addPen() {
    const graphics::CPen& pen = state().pen;
    add(pen.color, pen.alpha, pen.size, pen.startCap, pen.join, pen.miterLimit, pen.dashOffset, bytesOf(pen.dashes()));
}

void DrawingDigest::onPath(const graphics::Path& path, graphics::Painting painting) {
    addState();
    add(painting.fill.has_value(), painting.fill == graphics::FillRule::evenOdd, painting.stroke);
    // A brush or pen that the path doesn't use stays out, so that leftover state makes no
    // difference.
    if (painting.fill) addBrush();
    if (painting.stroke) addPen();
    add(path);
}

void DrawingDigest::onRun(const GlyphRun& run) {
    addState();
    addBrush();
    addPen();
    add(state().font.size, run.paint, run.embolden, run.slant);
    constexpr std::size_t tellingBytes = 4096;  // with the sums of the font's tables, or its name
    if (run.font) add(run.font->bytes.size(), run.font->bytes.substr(0, tellingBytes), run.font->faceIndex);
    for (const Glyph& glyph : run.glyphs) add(glyph.id, glyph.x, glyph.y, glyph.stretch);
}

void DrawingDigest::onPicture(const std::shared_ptr<const Picture>& picture, const graphics::Box& box) {
    addState();
    addBrush();
    add(box.x, box.y, box.width, box.height);
    add(*picture);
}

}  // namespace folioport::docxrenderer
