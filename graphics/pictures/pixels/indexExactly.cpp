#include <bit>

#include "graphics/pictures/pixels/IndexedPicture.h"

namespace folioport::graphics {

namespace {

/// Gives each colour a position in a palette.
class PaletteIndex {
public:
    explicit PaletteIndex(std::vector<IndexedPicture::Color>& palette) : palette_(palette) { positions_.fill(none); }

    /// Negative for one colour too many.
    int positionOf(IndexedPicture::Color color) {
        constexpr std::uint32_t goldenRatio = 0x9E3779B1;
        const auto word = std::bit_cast<std::uint32_t>(color);
        std::size_t slot = word * goldenRatio >> (32 - slotBits);
        for (; positions_[slot] != none; slot = (slot + 1) % positions_.size()) {
            if (words_[slot] == word) return positions_[slot];
        }
        if (palette_.size() == IndexedPicture::mostColors) return none;
        palette_.push_back(color);
        words_[slot] = word;
        return positions_[slot] = static_cast<int>(palette_.size()) - 1;
    }

private:
    static constexpr int none = -1;
    static constexpr int slotBits = 11;

    std::vector<IndexedPicture::Color>& palette_;
    std::array<std::uint32_t, 1 << slotBits> words_;
    std::array<int, 1 << slotBits> positions_;
};

template <int Size>
std::optional<IndexedPicture> indexPixels(const Picture& picture) {
    IndexedPicture indexed;
    PaletteIndex index(indexed.palette);
    const std::size_t width = picture.width;
    indexed.pixels.reserve(width * picture.height);
    const auto* pixel = reinterpret_cast<const std::uint8_t*>(picture.bytes.data());
    for (std::int32_t y = 0; y < picture.height; ++y) {
        char* row = &indexed.pixels.append(width, 0)[y * width];
        for (std::size_t x = 0; x < width; ++x, pixel += Size) {
            const std::uint8_t alpha = Size == 4 ? pixel[3] : 255;
            const int position = index.positionOf({pixel[0], pixel[1 % Size], pixel[2 % Size], alpha});
            if (position < 0) return std::nullopt;
            row[x] = static_cast<char>(position);
        }
    }
    return indexed;
}

}  // namespace

std::optional<IndexedPicture> indexExactly(const Picture& picture) {
    if (picture.format == Picture::gray) return indexPixels<1>(picture);
    return picture.format == Picture::rgb ? indexPixels<3>(picture) : indexPixels<4>(picture);
}

}  // namespace folioport::graphics
