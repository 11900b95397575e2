/*
 * Reads a BMP file and gives its rows to the builder from the top, whichever way round they are
 * stored. The header comes first, as the colours, the size of a row and the way to unpack depend
 * on it. Files in runs are unpacked as a whole into palette codes, because runs may jump ahead;
 * other files are read row by row straight from the bytes. Sizes are checked against the length of
 * the file before memory for the pixels is taken.
 */
#include <algorithm>
#include <array>
#include <bit>

#include "graphics/pictures/decoders/decoders.h"
#include "platform/files/littleEndian.h"

namespace folioport::graphics {

namespace {

using Color = std::array<std::uint8_t, 4>;

enum Compression : std::uint32_t { none = 0, runs8 = 1, runs4 = 2, bitFields = 3, alphaBitFields = 6 };

class BmpDecoder {
public:
    explicit BmpDecoder(std::string_view bytes) : bytes_(bytes) {}

    void decode(FrameBuilder& frame) {
        readHeader();
        checkPictureSize(width_, height_);
        readColors();
        const bool isPacked = compression_ == runs8 || compression_ == runs4;
        if (isPacked) {
            unpack();
        } else if (compression_ != none && compression_ != bitFields && compression_ != alphaBitFields) {
            throw pictureFailure("a BMP of an unknown kind");
        }
        // Stored rows are filled up to a multiple of four bytes: 10 pixels of 24 bits are 240
        // bits, which take 8 units of 32 bits, so 32 bytes.
        const std::uint64_t rowSize = (std::uint64_t(width_) * depth_ + 31) / 32 * 4;
        // The start is compared first, or the subtraction would wrap around. Past this check each
        // row lies within the file, so readRow() needs no test of its own.
        if (!isPacked && (data_ > bytes_.size() || rowSize > (bytes_.size() - data_) / height_))
            throw pictureFailure("it breaks off");

        frame.begin(width_, height_);
        std::vector<Color> row(width_);
        for (std::int64_t y = 0; y < height_; ++y) {
            const std::int64_t stored = isTopDown_ ? y : height_ - 1 - y;
            if (isPacked) {
                for (std::int64_t x = 0; x < width_; ++x) row[x] = colors_[codes_[stored * width_ + x]];
            } else {
                readRow(data_ + stored * rowSize, row);
            }
            frame.addRow(row.front().data());
        }
    }

private:
    std::uint32_t number(std::uint64_t position, int size) const { return numberAt(bytes_, position, size); }
    // A byte behind the end reads as 0, so a palette or a run that is cut short gives zeros rather
    // than a bad access.
    std::uint8_t byte(std::uint64_t position) const {
        return position < bytes_.size() ? static_cast<std::uint8_t>(bytes_[position]) : 0;
    }

    void readHeader() {
        data_ = number(10, 4);
        headerSize_ = number(14, 4);
        // The old header has lengths of 16 bits without a sign, and neither a compression nor rows
        // from the top; those fields keep their defaults.
        if (headerSize_ == oldHeader) {
            width_ = number(18, 2);
            height_ = number(20, 2);
            depth_ = number(24, 2);
        } else {
            width_ = static_cast<std::int32_t>(number(18, 4));
            height_ = static_cast<std::int32_t>(number(22, 4));
            isTopDown_ = height_ < 0;
            // height_ has 64 bits, so even the lowest 32-bit number has a positive counterpart.
            height_ = std::abs(height_);
            depth_ = number(28, 2);
            compression_ = number(30, 4);
        }
        constexpr std::array<std::uint32_t, 6> depths{1, 4, 8, 16, 24, 32};
        if (std::ranges::find(depths, depth_) == depths.end()) throw pictureFailure("a BMP of an unknown depth");
    }

    void readColors() {
        if (depth_ <= 8) {
            const std::uint32_t size = headerSize_ == oldHeader ? 3 : 4;
            // The palette follows the file header of 14 bytes and the header whose size was read.
            // Its entries are blue, green, red and, except with the old header, a fourth byte that
            // is ignored.
            const std::uint64_t table = 14 + std::uint64_t{headerSize_};
            for (std::uint32_t i = 0; i < 1u << depth_; ++i) {
                const std::uint64_t entry = table + std::uint64_t{i} * size;
                colors_[i] = {byte(entry + 2), byte(entry + 1), byte(entry), 255};
            }
            return;
        }
        if (compression_ == bitFields || compression_ == alphaBitFields) {
            constexpr std::uint32_t headerWithAlpha = 56;
            // The masks stand at 14 + 40 = 54, right behind the shortest header that has them or
            // inside a longer one; the one for alpha follows at 66.
            for (int i = 0; i < 3; ++i) masks_[i] = number(54 + 4 * i, 4);
            if (headerSize_ >= headerWithAlpha || compression_ == alphaBitFields) masks_[3] = number(66, 4);
        } else if (depth_ == 16) {
            masks_ = {0x7C00, 0x03E0, 0x001F, 0};
        } else {
            masks_ = {0xFF0000, 0x00FF00, 0x0000FF, 0};
        }
    }

    void readRow(std::uint64_t position, std::vector<Color>& row) const {
        if (depth_ <= 8) {
            const std::uint32_t mask = (1u << depth_) - 1;
            for (std::size_t x = 0; x < row.size(); ++x) {
                const std::uint64_t bit = x * depth_;
                // The leftmost pixel is in the highest bits. With 4 bits, pixel 3 starts at bit
                // 12: byte 1, shifted by 8 - 4 - 4 = 0, so its lower half.
                row[x] = colors_[byte(position + bit / 8) >> (8 - depth_ - bit % 8) & mask];
            }
            return;
        }
        const int size = static_cast<int>(depth_ / 8);
        for (std::size_t x = 0; x < row.size(); ++x) {
            const std::uint32_t pixel = number(position + x * size, size);
            for (int i = 0; i < 4; ++i) row[x][i] = channel(pixel, masks_[i]);
        }
    }

    /// The bits of a mask as 0 to 255; without a mask all.
    static std::uint8_t channel(std::uint32_t pixel, std::uint32_t mask) {
        if (mask == 0) return 255;
        const int shift = std::countr_zero(mask);
        // With the mask 0x03E0 the shift is 5 and the largest value 31, so a 16 becomes 16 * 255 /
        // 31 = 131. A mask of all 32 bits needs the 64-bit product.
        return static_cast<std::uint8_t>(std::uint64_t{(pixel & mask) >> shift} * 255 / (mask >> shift));
    }

    /// Runs of equal pixels, and places to jump to; what they leave out has the first colour.
    void unpack() {
        constexpr std::int64_t mostPerByte = 128;  // a run has two bytes and up to 255 pixels
        if (data_ > bytes_.size() || width_ * height_ / mostPerByte > std::int64_t(bytes_.size() - data_))
            throw pictureFailure("it breaks off");
        codes_.resize(std::size_t(width_) * height_);
        std::int64_t x = 0;
        std::int64_t y = 0;
        const auto put = [&](std::uint8_t code) {
            // Pixels beyond the right edge or the last row are dropped, but x still counts them,
            // so a run that is too long doesn't spill into the next row.
            if (x < width_ && y < height_) codes_[y * width_ + x] = code;
            ++x;
        };
        const auto half = [](std::uint8_t pair, int index) -> std::uint8_t {
            return index % 2 == 0 ? pair >> 4 : pair & 15;
        };
        std::uint64_t position = data_;
        while (position + 1 < bytes_.size() && y < height_) {
            const int count = byte(position);
            const std::uint8_t value = byte(position + 1);
            position += 2;
            if (count > 0) {
                for (int i = 0; i < count; ++i) put(compression_ == runs8 ? value : half(value, i));
            } else if (value == 0) {
                x = 0;
                ++y;
            } else if (value == 1) {
                // An explicit end is accepted at any row; what is left keeps code 0.
                return;
            } else if (value == 2) {
                x += byte(position);
                y += byte(position + 1);
                position += 2;
            } else {
                for (int i = 0; i < value; ++i)
                    put(compression_ == runs8 ? byte(position + i) : half(byte(position + i / 2), i));
                const int size = compression_ == runs8 ? value : (value + 1) / 2;
                // Literal pixels are filled up to an even number of bytes: 5 pixels take 5 bytes
                // in runs8 and 3 in runs4, so the position moves by 6 or 4.
                position += (size + 1) / 2 * 2;
            }
        }
        // Without an end mark the data must at least have reached the last row, which may itself
        // be incomplete.
        if (y < height_ - 1) throw pictureFailure("it breaks off");
    }

    static constexpr std::uint32_t oldHeader = 12;

    std::string_view bytes_;
    std::uint64_t data_ = 0;
    std::uint32_t headerSize_ = 0;
    std::int64_t width_ = 0;
    std::int64_t height_ = 0;
    bool isTopDown_ = false;
    std::uint32_t depth_ = 0;
    std::uint32_t compression_ = none;
    std::array<std::uint32_t, 4> masks_{};
    std::array<Color, 256> colors_{};
    // One palette code for each pixel of a file in runs, in the order of the stored rows.
    std::vector<std::uint8_t> codes_;
};

}  // namespace

void decodeBmp(std::string_view bytes, FrameBuilder& frame) { BmpDecoder(bytes).decode(frame); }

}  // namespace folioport::graphics
