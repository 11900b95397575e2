#pragma once

#include <span>
#include <vector>

#include "components/pdfreader/filters/jbig2/JBIG2Budget.h"

namespace folioport::pdfreader {

enum class JBIG2Operator { either, both, different, equal, replace };

/// Pixels of one bit, 1 for black: rows of whole bytes, the leftmost pixel in the highest bit, zeros behind the last.
/// What takes a budget throws JBIG2Damage.
class JBIG2Bitmap {
public:
    /// One row for reading; all around the bitmap is white.
    class Row {
    public:
        Row() = default;
        explicit Row(std::span<const std::uint8_t> bytes) : bytes_(bytes) {}

        std::uint32_t byte(std::int64_t index) const {
            return static_cast<std::uint64_t>(index) < bytes_.size() ? bytes_[index] : 0;
        }
        std::uint32_t pixel(std::int64_t x) const { return byte(x >> 3) >> (~x & 7) & 1; }
        /// The eight pixels from x on.
        std::uint8_t pixels(std::int64_t x) const { return (byte(x >> 3) << 8 | byte((x >> 3) + 1)) >> (8 - (x & 7)); }

    private:
        std::span<const std::uint8_t> bytes_;
    };

    JBIG2Bitmap(std::int64_t width, std::int64_t height, JBIG2Budget& budget, bool isBlack = false);

    std::int64_t width() const { return width_; }
    std::int64_t height() const { return height_; }
    std::int64_t bytesPerRow() const { return (width_ + 7) / 8; }
    std::size_t byteSize() const { return bytes_.size(); }
    std::span<std::uint8_t> bytes() { return std::span(bytes_).first(height_ * bytesPerRow()); }
    std::span<std::uint8_t> rowBytes(std::int64_t y) { return bytes().subspan(y * bytesPerRow(), bytesPerRow()); }
    Row row(std::int64_t y) const {
        return y >= 0 && y < height_ ? Row(std::span(bytes_).subspan(y * bytesPerRow(), bytesPerRow())) : Row();
    }
    /// The pixel must lie inside.
    void setPixel(std::int64_t x, std::int64_t y) { bytes_[y * bytesPerRow() + x / 8] |= 0x80 >> x % 8; }
    /// For one who has written whole bytes.
    void clearPadding(std::int64_t y);

    /// A smaller height changes nothing.
    void growHeight(std::int64_t height, bool isBlack, JBIG2Budget& budget);
    /// Lays the source over it, with its upper left corner at any point.
    void compose(const JBIG2Bitmap& source, std::int64_t x, std::int64_t y, JBIG2Operator combination,
                 JBIG2Budget& budget);
    JBIG2Bitmap slice(std::int64_t x, std::int64_t y, std::int64_t width, std::int64_t height,
                      JBIG2Budget& budget) const;

private:
    template <class Combine>
    void composeWith(const JBIG2Bitmap& source, std::int64_t x, std::int64_t y, JBIG2Budget& budget, Combine combine);

    std::int64_t width_;
    std::int64_t height_ = 0;
    std::vector<std::uint8_t> bytes_;
};

}  // namespace folioport::pdfreader
