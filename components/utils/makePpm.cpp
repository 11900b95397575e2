/*
 * Turns an uncompressed frame into the header and the RGB bytes of a binary PPM. makePpm checks
 * the frame's size against its buffer first, and convertRow relies on that, as it has no bounds of
 * its own.
 */
#include "components/utils/makePpm.h"

#include <algorithm>

#include "components/utils/CKwATLError.h"
#include "platform/memory/largeBuffers.h"

namespace folioport::utils {

namespace {

// The top bit is masked off, so a value with and without it gets the same size; an unlisted value
// counts as 4 bytes.
int bytesPerPixel(std::int32_t colorSpace) {
    constexpr std::int32_t withoutRowOrder = 0x7FFFFFFF;
    switch (colorSpace & withoutRowOrder) {
        case 512: return 3;
        case 1024:
        case 2048: return 2;
        default: return 4;
    }
}

/// One of the three numbers of 5 bits in a pixel.
char sample(int pixel, int shift) { return static_cast<char>((pixel >> shift & 31) * 255 / 31); }

void convertRow(const std::uint8_t* from, int pixelSize, std::int64_t width, char* to) {
    for (const char* const end = to + 3 * width; to < end; to += 3, from += pixelSize) {
        if (pixelSize == 2) {
            // The low byte comes first: 0x00 0x7C is 0x7C00, whose shifts by 10, 5 and 0 give 255,
            // 0 and 0.
            const int pixel = from[0] | from[1] << 8;
            for (int channel = 0; channel < 3; ++channel) to[channel] = sample(pixel, 10 - 5 * channel);
        } else {
            // Blue comes first in the frame, red in a PPM.
            std::reverse_copy(from, from + 3, to);
        }
    }
}

}  // namespace

std::string makePpm(IKwUncompressedVideoFrame& frame) {
    const std::int64_t width = frame.Width(), height = frame.Height();
    if (width < 0 || height < 0) throw CKwATLError::Error(CKwATLError::fileFormat, "The picture has a negative size.");
    const bool isEmpty = width == 0 || height == 0;
    const int pixelSize = bytesPerPixel(frame.ColorSpace());
    const std::uint64_t rowDistance = frame.Stride(0) > 0 ? frame.Stride(0) : 4 * width;
    const std::span<const std::uint8_t> pixels = frame.Buffer();
    // The last row needs its pixels but not the rest of its stride: 2 rows of 10 pixels with 3
    // bytes and a stride of 32 need 32 + 30 = 62 bytes. An empty picture must skip this, since a
    // height of 0 gives -1, which wraps in unsigned arithmetic.
    if (!isEmpty && (height - 1) * rowDistance + width * pixelSize > pixels.size()) {
        throw CKwATLError::Error(CKwATLError::fileFormat, "The picture has too few bytes for its size.");
    }

    const std::string header = "P6\n" + std::to_string(width) + ' ' + std::to_string(height) + "\n255\n";
    std::string ppm;
    try {
        reserveLarge(ppm, header.size() + std::uint64_t{3} * width * height);
    } catch (const std::exception&) {
        throw CKwATLError::Error(CKwATLError::memory, "The picture is too large.");
    }
    ppm += header;
    for (std::int64_t row = 0; !isEmpty && row < height; ++row) {
        const std::size_t position = ppm.size();
        ppm.resize(position + 3 * width);
        convertRow(pixels.data() + row * rowDistance, pixelSize, width, ppm.data() + position);
    }
    return ppm;
}

}  // namespace folioport::utils
