/*
 * Paints a page like its base class and cuts out, as pictures with masks, what chosen stretches of
 * painting have changed. After beginSnapshot, beforePainting must announce each painting before it
 * happens, so that the colours about to change are copied to former_. endSnapshot then compares
 * these with the bitmap. When the budget of pixels is spent, all later stretches merge into one
 * last snapshot that endPage takes. If letters were left out and a later snapshot needs text, the
 * painter breaks off by throwing Cancelled.
 */
#include "components/pdfreader/devices/raster/SnapshotPainter.h"

#include <algorithm>
#include <cmath>
#include <ranges>

#include "components/pdfreader/fonts/GrFont.h"
#include "components/pdfreader/streams/Stream.h"
#include "graphics/pictures/encodePicture.h"
#include "graphics/pictures/pixels/packPixels.h"
#include "graphics/raster/pixels/bytes.h"
#include "platform/memory/largeBuffers.h"
#include "platform/object/Failure.h"

namespace folioport::pdfreader {
namespace {

std::uint8_t laidOnWhite(std::uint8_t level, std::uint8_t alpha) {
    // Black at alpha 128 becomes 127, and alpha 0 gives white whatever the level.
    return graphics::fullByte - graphics::byteScale((graphics::fullByte - level) * alpha);
}

/// A bilevel mask that shows one more pixel on every side.
Picture grown(const Picture& mask) {
    const std::size_t rowSize = mask.rowSize();
    Picture result = mask;
    std::vector<std::uint8_t> row(rowSize + 2);  // with an empty byte at both ends
    for (std::int32_t y = 0; y < mask.height; ++y) {
        std::ranges::fill(row, 0);
        // Rows are read from the unchanged mask and written to the copy; otherwise one pass would
        // spread a pixel all the way down.
        for (std::int32_t near = std::max(y - 1, 0); near <= std::min(y + 1, mask.height - 1); ++near) {
            const Bytes bits = bytesOf(mask.bytes).subspan(rowSize * near, rowSize);
            for (std::size_t i = 0; i < rowSize; ++i) row[i + 1] |= bits[i];
        }
        char* const target = &result.bytes[rowSize * y];
        for (std::size_t i = 0; i < rowSize; ++i) {
            const std::uint8_t bits = row[i + 1];
            // The shifts widen by one pixel to each side, so 0x10 becomes 0x38. The neighbouring
            // bytes give the pixel that crosses the byte's edge, and the empty bytes at both ends
            // spare a test for the first and last.
            target[i] = static_cast<char>(bits | bits << 1 | bits >> 1 | row[i] << 7 | row[i + 2] >> 7);
        }
    }
    return result;
}

/// Other text stays a drawing.
bool areUprightLetters(const GrState& state, ShownGlyphs glyphs) {
    const Matrix em = sizedTextMatrix(state.text).then(state.ctm);
    // One of the two is 0 for quarter turns as well, so text that runs up or down the page passes
    // too.
    return (em.a == 0 || em.b == 0) && std::ranges::all_of(glyphs, [&](const ShownGlyph& glyph) {
               return state.text.font->glyphs().glyphFor(glyph.character).hasOwnText;
           });
}

}  // namespace

void SnapshotPainter::beginPage(int pageNumber, const GrState& state) {
    constexpr double mostPagesOfSnapshots = 4, mostComparedPages = 200;
    // Waits for room before the base class makes the bitmap. The room of a former page is given up
    // first, so a page doesn't wait for its predecessor in the same painter.
    room_.emplace(std::llround(state.pageSize.x * state.pageSize.y), stop());
    SImageOutputDev::beginPage(pageNumber, state);
    pageSize_ = state.pageSize;
    const std::size_t size = std::size_t{bytesOfPixel} * bitmapWidth() * bitmapHeight();
    // Left unset, because former_ is meaningful only inside kept_.
    former_ = std::make_unique_for_overwrite<std::uint8_t[]>(size);
    preferLargePages(former_.get(), size);
    remainingPixels_ = mostPagesOfSnapshots * bitmapWidth() * bitmapHeight();
    remainingComparedPixels_ = mostComparedPages * bitmapWidth() * bitmapHeight();
}

void SnapshotPainter::endPage() {
    if (!inTheRest_) return;
    snapshots_.push_back(snapshotOfChanges());
    snapshots_.back().holdsTheRest = true;
}

void SnapshotPainter::beginSnapshot() {
    // In the rest everything belongs to one snapshot, whose box and former colours must not be
    // reset.
    if (inTheRest_) return;
    clearDirtyRect();
    kept_ = {};
    inSnapshot_ = true;
    // The budgets are tested only here, so a snapshot under way may overrun them. The whole page
    // is then kept at once, since beforePainting does nothing from now on.
    inTheRest_ = remainingPixels_ <= 0 || remainingComparedPixels_ <= 0;
    if (inTheRest_) keepColors(bitmap().box());
}

void SnapshotPainter::beforePainting(const GrState& state, const Box& reach) {
    if (inTheRest_ || state.clip.bounds.isEmpty()) return;
    constexpr double margin = 3;  // for rounded edges, and for what a snapshot shows around its changes
    // The margin must stay larger than the reach of 2 in snapshotOfChanges, which reads former
    // colours that far around the changes.
    const Box changing = state.clip.bounds.grown(margin).intersection(reach.grown(margin));
    const graphics::PixelBox pixels = graphics::PixelBox::coveredBy(changing).intersection(bitmap().box());
    if (!pixels.isEmpty()) keepColors(kept_.united(pixels));
}

void SnapshotPainter::endSnapshot(std::int64_t paintings) {
    if (inTheRest_) return;
    inSnapshot_ = false;
    snapshots_.push_back(snapshotOfChanges());
    snapshots_.back().paintings = paintings;
    // A snapshot without changes has no picture and costs nothing, but stays in the list with its
    // count of paintings.
    if (const auto& picture = snapshots_.back().picture) remainingPixels_ -= 1.0 * picture->width * picture->height;
}

bool SnapshotPainter::leavesOut(const GrState& state, ShownGlyphs glyphs) {
    // Inside a snapshot letters are kept, as they are part of what it must show.
    if (letters_ == Letters::painted || inSnapshot_ || !areUprightLetters(state, glyphs)) return false;
    hasLeftOutLetters_ = true;
    return true;
}

void SnapshotPainter::drawGlyphs(const GrState& state, ShownGlyphs glyphs, GlyphRun::Paint paint) {
    // The picture would show a page from which earlier letters are missing. displayPage tells this
    // from a stop request and starts again with all letters painted.
    missesLetters_ = inSnapshot_ && hasLeftOutLetters_;
    if (missesLetters_) throw Cancelled();
    SImageOutputDev::drawGlyphs(state, glyphs, paint);
}

std::span<const std::uint8_t> SnapshotPainter::presentColors(int left, int right, int y) {
    const std::span colors(bitmap().row(y) + bytesOfPixel * left, bytesOfPixel * (right - left));
    // The result points into the bitmap or into row_, so it holds only until the next call or
    // painting.
    if (!bitmap().hasAlpha()) return colors;
    row_.assign(colors.begin(), colors.end());
    const std::span alphas(bitmap().alphaRow(y) + left, right - left);
    auto levels = row_.begin();
    for (auto first = alphas.begin(); first != alphas.end();) {
        const std::uint8_t alpha = *first;
        // Goes by runs of equal alpha, so that opaque stretches, which need no change, are passed
        // over in one step.
        const auto next = std::find_if(first, alphas.end(), [alpha](std::uint8_t other) { return other != alpha; });
        const auto nextLevels = levels + bytesOfPixel * (next - first);
        if (alpha != graphics::fullByte)
            std::transform(levels, nextLevels, levels, [alpha](std::uint8_t own) { return laidOnWhite(own, alpha); });
        first = next;
        levels = nextLevels;
    }
    return row_;
}

graphics::PixelBox SnapshotPainter::changedBox() {
    constexpr double costOfPixel = 2;
    const graphics::PixelBox dirty = getDirtyRect();
    work_.count(costOfPixel * dirty.width() * dirty.height());
    graphics::PixelBox changed;
    for (int y = dirty.top; y < dirty.bottom; ++y) {
        const std::span present = presentColors(dirty.left, dirty.right, y);
        const std::span former(formerColors(dirty.left, y), present.size());
        // The positions are bytes. With three to a pixel, differences from byte 7 to byte 13 mean
        // pixels 2 to 4, and the box ends at 5.
        const int first = std::ranges::mismatch(present, former).in1 - present.begin();
        if (first == std::ssize(present)) continue;
        const int last =
            std::mismatch(present.rbegin(), present.rend(), former.rbegin()).first.base() - present.begin() - 1;
        changed = changed.united({dirty.left + first / bytesOfPixel, y, dirty.left + last / bytesOfPixel + 1, y + 1});
    }
    return changed;
}

// Viewers scale colours and mask apart, so the mask reaches a little further, or else the border of the changes, and
// of each letter under a highlight, would mix with what lies below.
Snapshot SnapshotPainter::snapshotOfChanges() {
    constexpr int reach = 2;
    constexpr std::size_t mostBytesAsPixels = 64 << 20;  // only a poster has more
    const graphics::PixelBox changed = changedBox();
    // A snapshot without a picture says that nothing visible has changed.
    if (changed.isEmpty()) return {};
    const graphics::PixelBox box =
        graphics::PixelBox{changed.left - reach, changed.top - reach, changed.right + reach, changed.bottom + reach}
            .intersection(bitmap().box());
    Picture colors{Picture::rgb, box.width(), box.height()}, mask{Picture::bilevel, box.width(), box.height()};
    reserveLarge(colors.bytes, colors.rowSize() * colors.height);
    mask.bytes.resize(mask.rowSize() * mask.height);
    for (int y = box.top; y < box.bottom; ++y) {
        const std::span present = presentColors(box.left, box.right, y);
        const std::uint8_t* former = formerColors(box.left, y);
        char* const bits = &mask.bytes[mask.rowSize() * (y - box.top)];
        for (int x = 0; x < box.width(); ++x) {
            const int at = bytesOfPixel * x;
            // The leftmost pixel is the highest bit: x = 10 sets 0x20 in the second byte.
            if (!std::equal(former + at, former + at + bytesOfPixel, &present[at])) bits[x / 8] |= 0x80 >> x % 8;
        }
        colors.bytes.append(reinterpret_cast<const char*>(present.data()), present.size());
    }
    if (inTheRest_) former_ = {};  // this is the last one, and the largest
    // Each pass widens the mask by one pixel, which fills just the border that the box has gained.
    for (int pixel = 0; pixel < reach; ++pixel) mask = grown(mask);
    colors.mask = std::make_shared<const Picture>(std::move(mask));
    bytesAsPixels_ += colors.bytes.size();
    // The sum counts unpacked sizes, so once it passes 64 MiB this picture and all later ones are
    // packed, while earlier ones stay as they are.
    if (bytesAsPixels_ > mostBytesAsPixels) pack(colors);
    return {std::make_shared<const Picture>(std::move(colors)),
            Matrix::scaling(1 / pageSize_.x, 1 / pageSize_.y).around(box.area())};
}

void SnapshotPainter::pack(Picture& picture) const {
    const std::optional<Picture> narrower = graphics::narrowed(picture);
    picture.bytes = graphics::encodePng(narrower ? *narrower : picture, {}, stop());
    picture.format = Picture::file;
}

/// Grows the box. What the snapshot has painted lies in the former one, which stays as it is.
void SnapshotPainter::keepColors(const graphics::PixelBox& box) {
    constexpr double costOfPixel = 1;
    if (box == kept_) return;
    // This difference and the strips below need a box that contains kept_, as united and the whole
    // page do.
    const double newPixels = 1.0 * box.width() * box.height() - 1.0 * kept_.width() * kept_.height();
    work_.count(costOfPixel * newPixels);
    remainingComparedPixels_ -= newPixels;
    const auto keep = [&](int left, int right, int y) {
        if (left < right) std::ranges::copy(presentColors(left, right, y), formerColors(left, y));
    };
    // Copies only what is new, because inside kept_ the bitmap may already show the snapshot's own
    // paint. If 10 to 20 grows to 5 to 30, a row that was kept before copies 5 to 10 and 20 to 30,
    // and a new row copies all of it.
    for (int y = box.top; y < box.bottom; ++y) {
        const bool isNew = y < kept_.top || y >= kept_.bottom;
        keep(box.left, isNew ? box.right : kept_.left, y);
        if (!isNew) keep(kept_.right, box.right, y);
    }
    kept_ = box;
}

}  // namespace folioport::pdfreader
