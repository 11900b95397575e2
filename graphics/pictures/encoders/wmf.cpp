#include <cstdint>
#include <initializer_list>
#include <limits>

#include "graphics/pictures/encodePicture.h"
#include "platform/files/littleEndian.h"
#include "platform/object/Failure.h"

namespace folioport::graphics {

namespace {

/// A record of a metafile: its size in words of two bytes, its function, its parameters.
void appendRecord(std::string& bytes, std::uint32_t function, std::initializer_list<std::int32_t> parameters,
                  std::size_t dataSize = 0) {
    appendNumber(bytes, 3 + parameters.size() + dataSize / 2, 4);
    appendNumber(bytes, function, 2);
    for (const std::int32_t parameter : parameters) appendNumber(bytes, parameter, 2);
}

}  // namespace

std::string encodeWmf(const Frame& frame) {
    const std::int32_t width = frame.width;
    const std::int32_t height = frame.height;
    constexpr std::int32_t longest = std::numeric_limits<std::int16_t>::max();
    if (width <= 0 || height <= 0 || width > longest || height > longest)
        throw Failure(errorFileFormat, "the picture is too large for a metafile");

    enum Function { setMapMode = 0x0103, setWindowOrigin = 0x020B, setWindowSize = 0x020C, stretchBitmap = 0x0F43 };
    constexpr std::int32_t anyScale = 8;
    constexpr std::int32_t copyLow = 0x0020;  // SRCCOPY
    constexpr std::int32_t copyHigh = 0x00CC;
    constexpr std::size_t headerSize = 40;
    const std::size_t rowSize = (std::size_t(width) * 3 + 3) / 4 * 4;
    const std::size_t bitmapSize = headerSize + rowSize * height;

    std::string records;
    records.reserve(bitmapSize + 128);
    appendRecord(records, setMapMode, {anyScale});
    appendRecord(records, setWindowOrigin, {0, 0});
    appendRecord(records, setWindowSize, {height, width});
    const std::size_t largest = records.size();
    appendRecord(records, stretchBitmap, {copyLow, copyHigh, 0, height, width, 0, 0, height, width, 0, 0}, bitmapSize);
    appendNumber(records, headerSize, 4);
    appendNumber(records, width, 4);
    appendNumber(records, height, 4);
    appendNumber(records, 1, 2);   // planes
    appendNumber(records, 24, 2);  // bits
    appendNumber(records, 0, 4);   // not compressed
    appendNumber(records, rowSize * height, 4);
    for (int i = 0; i < 4; ++i) appendNumber(records, 0, 4);
    const std::size_t rows = records.size();
    records.resize(rows + rowSize * height);
    for (std::size_t y = 0; y < std::size_t(height); ++y) {
        char* target = &records[rows + (height - 1 - y) * rowSize];
        const std::uint8_t* pixel = &frame.pixels[y * width * 4];
        for (std::int32_t x = 0; x < width; ++x, pixel += 4)
            for (const int channel : {2, 1, 0})
                *target++ = static_cast<char>((pixel[channel] * pixel[3] + 255 * (255 - pixel[3])) / 255);
    }
    const std::size_t largestSize = records.size() - largest;
    appendRecord(records, 0, {});

    std::string bytes;
    bytes.reserve(records.size() + 18);
    appendNumber(bytes, 1, 2);  // in memory
    appendNumber(bytes, 9, 2);  // words of this header
    appendNumber(bytes, 0x0300, 2);
    appendNumber(bytes, (18 + records.size()) / 2, 4);
    appendNumber(bytes, 0, 2);
    appendNumber(bytes, largestSize / 2, 4);
    appendNumber(bytes, 0, 2);
    return bytes += records;
}

}  // namespace folioport::graphics
