/*
 * Finds the narrowest format that keeps the pixels of a picture, and converts four-byte pixels to
 * a given format row by row. narrowestFormat() gathers evidence from all pixels in a few words of
 * bits, without a branch in its loop; packPixels() then fills each row with the packer for the
 * chosen format. narrowed() does the same for pictures that are packed already, by tests that can
 * stop after a row. The way to one bit leads through a row of grays, whose highest bits become the
 * pixels.
 */
#include "graphics/pictures/pixels/packPixels.h"

#include <algorithm>
#include <bit>
#include <cstring>
#include <utility>
#include <vector>

#include "platform/memory/largeBuffers.h"
#include "platform/object/Failure.h"

namespace folioport::graphics {

namespace {

// wordAt() finds the first channel in the lowest byte, and packBits() the first pixel in the
// lowest byte of eight, only in this byte order.
static_assert(std::endian::native == std::endian::little);

/// All four bytes in one number, the first one lowest: loops over such numbers are vectorised.
std::uint32_t wordAt(const std::uint8_t* row, std::size_t x) {
    std::uint32_t word;
    std::memcpy(&word, row + 4 * x, 4);
    return word;
}

void packGray(const std::uint8_t* row, std::size_t width, PixelView::Order order, std::uint8_t* target) {
    // The weights add up to 256, so a pixel with three equal channels keeps its value, and white
    // gives 255 * 256 = 65280, which still fits 16 bits.
    constexpr std::uint16_t red = 77, green = 151, blue = 28;  // of 256
    const std::uint16_t first = order == PixelView::rgba ? red : blue;
    // The weight that `first` didn't take: 28 for rgba, 77 for bgra.
    const std::uint16_t third = red + blue - first;
    for (std::size_t x = 0; x < width; ++x) {
        const std::uint32_t word = wordAt(row, x);
        const auto sum =
            static_cast<std::uint16_t>((word & 255) * first + (word >> 8 & 255) * green + (word >> 16 & 255) * third);
        target[x] = static_cast<std::uint8_t>(sum >> 8);
    }
}

/// `grays` has whole groups of eight.
void packBits(const std::vector<std::uint8_t>& grays, std::uint8_t* target) {
    // The product gathers the highest bits of eight bytes in its highest byte.
    constexpr std::uint64_t lowestBits = 0x0101010101010101, gather = 0x8040201008040201;
    for (std::size_t group = 0; group < grays.size() / 8; ++group) {
        std::uint64_t eight;
        std::memcpy(&eight, &grays[8 * group], 8);
        // The shift and the mask leave 0 or 1 of each gray: 1 from 128 on. The first pixel lands
        // in the highest bit: grays of 200, six times 0, and 130 give 0x81. No two partial
        // products meet in one bit, so no carry disturbs the result.
        target[group] = static_cast<std::uint8_t>((eight >> 7 & lowestBits) * gather >> 56);
    }
}

template <int Size>
void packColors(const std::uint8_t* row, std::size_t width, PixelView::Order order, std::uint8_t* target) {
    // Red and blue change places between the orders, and 2 - red is where blue lies; the target
    // gets red first in both cases.
    const int red = order == PixelView::rgba ? 0 : 2;
    for (std::size_t x = 0; x < width; ++x, row += 4, target += Size) {
        target[0] = row[red];
        target[1] = row[1];
        target[2] = row[2 - red];
        if constexpr (Size == 4) target[3] = row[3];
    }
}

/// Looks at whole rows, which is vectorised, and stops at the first that fails.
template <class Test>
bool allRowsPass(const Picture& picture, Test test) {
    const auto* bytes = reinterpret_cast<const std::uint8_t*>(picture.bytes.data());
    // A picture without rows passes.
    for (std::int32_t y = 0; y < picture.height; ++y, bytes += picture.rowSize()) {
        if (!test(bytes, std::size_t(picture.width))) return false;
    }
    return true;
}

bool isGrayRow(const std::uint8_t* colors, std::size_t width) {
    // A bit that is set once stays set, so one coloured pixel is enough to fail the row.
    std::uint8_t differences = 0;
    for (std::size_t i = 0; i < 3 * width; i += 3)
        differences |= (colors[i] ^ colors[i + 1]) | (colors[i] ^ colors[i + 2]);
    return differences == 0;
}

bool isBilevelRow(const std::uint8_t* grays, std::size_t width) {
    std::uint8_t successors = 0;
    // Cut to a byte, 255 + 1 is 0 and 0 + 1 is 1. Any other gray gives 2 to 255, which sets a bit
    // above the lowest.
    for (std::size_t x = 0; x < width; ++x) successors |= grays[x] + 1;
    return successors <= 1;
}

std::string graysOf(const Picture& colors) {
    std::string grays(colors.bytes.size() / 3, 0);
    const char* color = colors.bytes.data();
    // The first channel stands for all three, which holds only after isGrayRow() has passed for
    // each row.
    for (char& gray : grays) gray = *std::exchange(color, color + 3);
    return grays;
}

std::string bitsOf(const Picture& picture) {
    const std::size_t width = picture.width, rowSize = (width + 7) / 8;
    std::string bits(rowSize * picture.height, 0);
    // Filled up to whole groups for packBits(). What lies beyond the width stays 0, and so do the
    // spare bits: a row of 10 pixels takes 2 bytes, the last 6 bits of which are 0.
    std::vector<std::uint8_t> grays(8 * rowSize);
    for (std::size_t y = 0; y < std::size_t(picture.height); ++y) {
        std::memcpy(grays.data(), &picture.bytes[y * width], width);
        packBits(grays, reinterpret_cast<std::uint8_t*>(&bits[y * rowSize]));
    }
    return bits;
}

}  // namespace

// One pass answers all three questions. The order of red and blue doesn't matter to them, so it
// isn't looked at. Without any pixels the start values remain, and the answer is `bilevel`.
Picture::Format narrowestFormat(const PixelView& view) {
    std::uint32_t common = ~0u;     // the bits that all pixels have
    std::uint32_t differences = 0;  // between neighbouring channels
    std::uint32_t successors = 0;   // 255 and 0 are followed by 0 and 1
    const std::size_t count = std::size_t(view.width) * view.height;
    for (std::size_t index = 0; index < count; ++index) {
        const std::uint32_t word = wordAt(view.pixels, index);
        common &= word;
        // The lowest byte compares the first channel with the second, the next byte the second
        // with the third. The upper half involves alpha and is masked out below.
        differences |= word ^ word >> 8;
        successors |= word + 1;
    }
    if (common >> 24 != 255) return Picture::rgba;
    if (differences & 0xFFFF) return Picture::rgb;
    // Only the lowest byte counts here, as the channels are known to be equal by now. A gray of
    // 127 leaves 128 there, which the mask finds; 0 and 255 leave nothing but the lowest bit.
    return successors & 0xFE ? Picture::gray : Picture::bilevel;
}

Picture packPixels(const PixelView& view, Picture::Format format, const std::stop_token& stop) {
    Picture picture{format, view.width, view.height};
    const std::size_t width = view.width;
    const std::size_t rowSize = picture.rowSize();
    reserveLarge(picture.bytes, rowSize * view.height);
    picture.bytes.resize(rowSize * view.height);
    // One row of grays, used again for each row of a bilevel picture. packGray() writes only
    // `width` of them, so the padding stays 0.
    std::vector<std::uint8_t> grays(format == Picture::bilevel ? 8 * rowSize : 0);
    for (std::size_t y = 0; y < std::size_t(view.height); ++y) {
        // Asked once for each row, which keeps the inner loops free of it.
        if (stop.stop_requested()) throw Cancelled();
        const std::uint8_t* row = view.pixels + 4 * width * y;
        auto* target = reinterpret_cast<std::uint8_t*>(&picture.bytes[rowSize * y]);
        switch (format) {
            case Picture::rgba: packColors<4>(row, width, view.order, target); break;
            case Picture::rgb: packColors<3>(row, width, view.order, target); break;
            case Picture::gray: packGray(row, width, view.order, target); break;
            default: packGray(row, width, view.order, grays.data()); packBits(grays, target);
        }
    }
    return picture;
}

Picture packPixels(const Frame& frame, const std::stop_token& stop) {
    // The view only borrows the frame's pixels, which have to stay in place during the call.
    const PixelView view{PixelView::rgba, frame.width, frame.height, frame.pixels.data()};
    return packPixels(view, narrowestFormat(view), stop);
}

std::optional<Picture> narrowed(const Picture& picture) {
    if (picture.format == Picture::gray && allRowsPass(picture, isBilevelRow)) {
        return Picture{Picture::bilevel, picture.width, picture.height, bitsOf(picture)};
    }
    if (picture.format != Picture::rgb || !allRowsPass(picture, isGrayRow)) return std::nullopt;
    Picture gray{Picture::gray, picture.width, picture.height, graysOf(picture)};
    // Grays may be black and white only, so they are tried once more; the second call ends there,
    // as it gets no `rgb`. `gray` is moved from only after that call has returned.
    return narrowed(gray).value_or(std::move(gray));
}

}  // namespace folioport::graphics
