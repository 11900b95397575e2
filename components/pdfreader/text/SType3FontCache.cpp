/*
 * Shrinks a finely painted glyph shape to page pixels, and keeps such glyphs by font, code and
 * matrix. The constructor copies the inked part of the bitmap; image() averages it for one pair of
 * fractions and holds the result for later calls. The cache counts the bytes of its glyphs and
 * drops them all together.
 */
#include "components/pdfreader/text/SType3FontCache.h"

#include <algorithm>
#include <bit>

namespace folioport::pdfreader {

SType3Glyph::SType3Glyph(const graphics::SBitmap& shape, const graphics::PixelBox& inked, int originX, int originY,
                         int fineness)
    : box_{inked.left - originX, inked.top - originY, inked.right - originX, inked.bottom - originY},
      fineness_(fineness),
      images_(fineness * fineness) {
    for (int y = inked.top; y < inked.bottom; ++y) {
        shape_.insert(shape_.end(), shape.row(y) + inked.left, shape.row(y) + inked.right);
    }
}

graphics::SGlyphImage SType3Glyph::image(int xFraction, int yFraction) {
    if (shape_.empty()) return {};
    const auto pixelOf = [&](int fine) { return graphics::pixelAt(1.0 * fine / fineness_); };
    const int left = pixelOf(box_.left + xFraction), top = pixelOf(box_.top + yFraction);
    const int width = pixelOf(box_.right - 1 + xFraction) + 1 - left,
              height = pixelOf(box_.bottom - 1 + yFraction) + 1 - top;

    // Both fractions must be below fineness_, or the index leaves the slots of their row or of the
    // whole list.
    std::vector<std::uint8_t>& pixels = images_[yFraction * fineness_ + xFraction];
    if (pixels.empty()) {
        std::vector<int> sums(std::size_t{1} * width * height);
        // With fineness 4, box_.left 5, xFraction 2 and left 1 this is 3: the first fine column
        // adds to pixel 0, the next four to pixel 1.
        const int firstColumn = box_.left + xFraction - left * fineness_;
        const std::uint8_t* fine = shape_.data();
        for (int y = box_.top; y < box_.bottom; ++y) {
            int* const row = &sums[(pixelOf(y + yFraction) - top) * width];
            for (int x = 0; x < box_.width(); ++x) row[(firstColumn + x) / fineness_] += *fine++;
        }
        // Fine pixels outside the shape count as empty: at fineness 4, eight of 255 sum to 2040
        // and give 127.
        for (const int sum : sums) pixels.push_back(sum / (fineness_ * fineness_));
    }
    return {-left, -top, width, height, true, pixels.data()};
}

SType3Glyph* SType3FontCache::find(const Key& key) {
    const auto found = glyphs_.find(key);
    return found == glyphs_.end() ? nullptr : &found->second;
}

SType3Glyph& SType3FontCache::add(const Key& key, SType3Glyph glyph) {
    // Clearing destroys the glyphs that find() and add() answered before.
    if (bytes_ > capacity) *this = {};
    bytes_ += glyph.bytes();
    return glyphs_.insert_or_assign(key, std::move(glyph)).first->second;
}

std::size_t SType3FontCache::Hash::operator()(const Key& key) const {
    std::size_t hash = key.font * 257 + key.code;
    // Adding 0.0f turns -0.0 into +0.0; the two are equal in a Key, so they must hash alike.
    for (const float element : key.matrix) hash = hash * 1'000'003 + std::bit_cast<std::uint32_t>(element + 0.0f);
    return hash;
}

}  // namespace folioport::pdfreader
