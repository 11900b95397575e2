/*
 * Creates, grows, combines and cuts out bitmaps of one bit a pixel. The constructor grows a bitmap
 * from height zero, and slice composes onto a new white one, so growHeight holds the limits of the
 * height and composeWith does the clipping for both. The bits behind the width must stay zero, as
 * whole bytes are read and combined elsewhere.
 */
#include "components/pdfreader/filters/jbig2/bitmaps/JBIG2Bitmap.h"

#include <utility>

namespace folioport::pdfreader {

namespace {

constexpr std::int64_t mostBitmapPixels = 1 << 30;

/// The bits of a byte that lie before this column; all of them at the start of the next byte.
std::uint8_t bitsBefore(std::int64_t column) { return 0xFF80 >> (column - 1) % 8; }

}  // namespace

JBIG2Bitmap::JBIG2Bitmap(std::int64_t width, std::int64_t height, JBIG2Budget& budget, bool isBlack) : width_(width) {
    requireSoundJBIG2(width >= 0 && width <= mostBitmapPixels && height >= 0);
    budget.spend(JBIG2Budget::perTurn);
    growHeight(height, isBlack, budget);
}

void JBIG2Bitmap::clearPadding(std::int64_t y) {
    // With a width of 13 the last byte is masked with 0xF8, which keeps five pixels. A width of
    // zero has no last byte to mask.
    if (width_ > 0) rowBytes(y).back() &= bitsBefore(width_);
}

void JBIG2Bitmap::growHeight(std::int64_t height, bool isBlack, JBIG2Budget& budget) {
    if (height <= height_) return;
    // Dividing the limit avoids a product that could overflow. Counting the width as at least 8
    // prevents a division by zero and holds narrow bitmaps to 2^27 rows.
    requireSoundJBIG2(height <= mostBitmapPixels / std::max<std::int64_t>(width_, 8));
    budget.spendOnMemory((height - height_) * bytesPerRow());
    const std::size_t size = height * bytesPerRow();
    // Doubling keeps a page that grows region by region from being copied each time. The steps
    // below then stay within the reserved memory.
    if (size > bytes_.capacity()) bytes_.reserve(std::max(size, 2 * bytes_.size()));
    while (bytes_.size() < size) {
        constexpr std::size_t step = 1 << 20;  // fresh memory is slow to touch, and a stop must not wait for it
        bytes_.resize(std::min(size, bytes_.size() + step), isBlack ? 0xFF : 0);
        if (bytes_.size() < size) budget.check();
    }
    // The height changes only when the bytes are there. If the check above throws, bytes_ is
    // longer than the rows need, and bytes() leaves out the rest.
    const std::int64_t firstNew = std::exchange(height_, height);
    if (!isBlack || width_ % 8 == 0) return;
    for (std::int64_t y = firstNew; y < height; ++y) {
        budget.spend(1);
        clearPadding(y);
    }
}

template <class Combine>
void JBIG2Bitmap::composeWith(const JBIG2Bitmap& source, std::int64_t x, std::int64_t y, JBIG2Budget& budget,
                              Combine combine) {
    // From here on, left and right are columns of this bitmap, cut to where both overlap. A source
    // 10 wide at x = -3 covers columns 0 to 6, and its own first three are left out.
    const std::int64_t left = std::max<std::int64_t>(x, 0);
    const std::int64_t right = std::min(x + source.width_, width_);
    const std::int64_t bottom = std::min(y + source.height_, height_);
    if (left >= right) return;
    constexpr int bytesForUnit = 4;
    const std::int64_t first = left / 8;
    const std::int64_t last = (right - 1) / 8;
    for (std::int64_t line = std::max<std::int64_t>(y, 0); line < bottom; ++line) {
        budget.spend(JBIG2Budget::perRow + (last - first) / bytesForUnit);
        const Row from = source.row(line - y);
        std::uint8_t* const to = rowBytes(line).data();
        // For columns 5 to 14 the first byte gets the mask 0x07 and the last 0xFE. If both ends
        // fall into one byte, the two masks are joined.
        std::uint8_t mask = 0xFF >> left % 8;
        for (std::int64_t index = first; index <= last; ++index, mask = 0xFF) {
            if (index == last) mask &= bitsBefore(right);
            // Takes the combined bits under the mask and keeps the old ones elsewhere. So the
            // white that is read around the source erases nothing, and the padding stays zero even
            // where the operator inverts.
            to[index] ^= (to[index] ^ combine(to[index], from.pixels(8 * index - x))) & mask;
        }
    }
}

void JBIG2Bitmap::compose(const JBIG2Bitmap& source, std::int64_t x, std::int64_t y, JBIG2Operator combination,
                          JBIG2Budget& budget) {
    using enum JBIG2Operator;
    switch (combination) {
        case either: return composeWith(source, x, y, budget, std::bit_or());
        case both: return composeWith(source, x, y, budget, std::bit_and());
        case different: return composeWith(source, x, y, budget, std::bit_xor());
        case equal: return composeWith(source, x, y, budget, [](int old, int given) { return ~(old ^ given); });
        case replace: return composeWith(source, x, y, budget, [](int, int given) { return given; });
    }
    // Reached with a value outside the enum, which a region's three bits can give.
    throw JBIG2Damage();
}

JBIG2Bitmap JBIG2Bitmap::slice(std::int64_t x, std::int64_t y, std::int64_t width, std::int64_t height,
                               JBIG2Budget& budget) const {
    JBIG2Bitmap part(width, height, budget);
    // The negative offset brings the pixel at x, y to the upper left corner. Parts of the slice
    // that lie outside this bitmap stay white.
    part.compose(*this, -x, -y, JBIG2Operator::replace, budget);
    return part;
}

}  // namespace folioport::pdfreader
