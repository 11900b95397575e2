#include <algorithm>
#include <cstring>

#include "graphics/pictures/encodePicture.h"
#include "graphics/pictures/encoders/requireEncodable.h"
#include "platform/files/littleEndian.h"
#include "platform/memory/largeBuffers.h"

namespace folioport::graphics {

namespace {

/// A packet is one pixel that is repeated, or several as they come. None reaches into the next row.
template <std::size_t Size>
void appendPackets(std::string& file, const char* row, std::size_t width) {
    constexpr std::size_t longestPacket = 128;
    constexpr std::size_t repeats = 0x80;
    const auto isRepeated = [&](std::size_t x) {
        return x + 1 < width && std::memcmp(row + x * Size, row + (x + 1) * Size, Size) == 0;
    };
    for (std::size_t x = 0, count; x < width; x += count) {
        const bool isRun = isRepeated(x);
        const std::size_t most = std::min(longestPacket, width - x);
        for (count = 1; count < most && (isRun ? isRepeated(x + count - 1) : !isRepeated(x + count));) ++count;
        file += static_cast<char>((isRun ? repeats : 0) | (count - 1));
        const std::size_t start = file.size();
        file.append(row + x * Size, (isRun ? 1 : count) * Size);
        for (std::size_t i = start; i < file.size(); i += Size) std::swap(file[i], file[i + Size - 1]);  // blue first
    }
}

}  // namespace

std::string encodeTga(const Picture& picture, const std::stop_token& stop) {
    requireEncodable(picture, {Picture::gray, Picture::rgb}, longestTgaSide, "TGA");
    constexpr char packedColors = 10, packedGray = 11, rowsFromTop = 0x20;
    const bool isGray = picture.format == Picture::gray;
    std::string file{0, 0, isGray ? packedGray : packedColors};
    file.append(9, 0);  // no palette, no origin
    appendNumber(file, picture.width, 2);
    appendNumber(file, picture.height, 2);
    appendNumber(file, isGray ? 8 : 24, 1);
    file += rowsFromTop;
    reserveLarge(file, picture.bytes.size());
    const auto appendRow = isGray ? appendPackets<1> : appendPackets<3>;
    for (std::int32_t y = 0; y < picture.height; ++y) {
        if (stop.stop_requested()) throw Cancelled();
        appendRow(file, &picture.bytes[y * picture.rowSize()], picture.width);
    }
    return file;
}

}  // namespace folioport::graphics
