/*
 * Turns a color key, a pair of bounds for each component, into a mask with one bit per pixel. The
 * bounds are read once and then compared with the samples of row after row.
 */
#include "components/pdfreader/images/ColorKey.h"

namespace folioport::pdfreader {

std::optional<ColorKey> ColorKey::read(const PdfObject& mask, const ImageLayout& layout) {
    // Samples are compared as single bytes, so bounds for 16 bits lose their lower 8: 4660 becomes
    // 18.
    const int droppedBits = std::max(layout.bits - 8, 0);
    ColorKey key;
    for (std::size_t component = 0; component < layout.space->componentCount(); ++component) {
        const PdfObject &low = mask.arrayElement(2 * component), &high = mask.arrayElement(2 * component + 1);
        if (!low.isNumber() || !high.isNumber()) return std::nullopt;
        key.bounds_.push_back({low.asInt() >> droppedBits, high.asInt() >> droppedBits});
    }
    return key;
}

void ColorKey::appendMaskRow(Bytes samples, std::string& mask) const {
    const std::size_t width = samples.size() / bounds_.size();
    for (std::size_t first = 0; first < width; first += 8) {
        // A set bit shows its pixel, and the first pixel has the highest bit. Ten pixels take two
        // bytes, the second with six zero bits as padding.
        unsigned shown = 0;
        for (std::size_t x = first; x < std::min(first + 8, width); ++x) {
            if (!hides(&samples[x * bounds_.size()])) shown |= 0x80 >> (x - first);
        }
        mask += static_cast<char>(shown);
    }
}

// One sample outside its bounds is enough to show the pixel.
bool ColorKey::hides(const std::uint8_t* pixel) const {
    for (const Bounds& bounds : bounds_) {
        const std::int32_t sample = *pixel++;
        if (sample < bounds.low || sample > bounds.high) return false;
    }
    return true;
}

}  // namespace folioport::pdfreader
