#include "graphics/pictures/PictureInfo.h"

#include <algorithm>

namespace folioport::graphics {

namespace {

using namespace std::string_view_literals;

/// Reads numbers at any place of a file; outside it they are 0.
class Numbers {
public:
    Numbers(std::string_view bytes, bool lowestFirst) : bytes_(bytes), lowestFirst_(lowestFirst) {}

    std::uint32_t read(std::uint64_t position, int size) const {
        if (position + size > bytes_.size()) return 0;
        std::uint32_t number = 0;
        for (int index = 0; index < size; ++index) {
            const auto byte = static_cast<unsigned char>(bytes_[position + (lowestFirst_ ? size - 1 - index : index)]);
            number = number << 8 | byte;
        }
        return number;
    }
    std::uint32_t two(std::uint64_t position) const { return read(position, 2); }
    std::uint32_t four(std::uint64_t position) const { return read(position, 4); }

private:
    std::string_view bytes_;
    bool lowestFirst_;
};

struct Size {
    std::uint32_t width = 0;
    std::uint32_t height = 0;
};

Size jpegSize(std::string_view bytes) {
    const Numbers numbers(bytes, false);
    std::size_t position = 2;
    while (true) {
        position = bytes.find('\xFF', position);
        if (position == std::string_view::npos) return {};
        position = std::min(bytes.find_first_not_of('\xFF', position), bytes.size());
        const std::uint32_t marker = numbers.read(position++, 1);
        const bool isFrame = marker >= 0xC0 && marker <= 0xCF && marker != 0xC4 && marker != 0xC8 && marker != 0xCC;
        if (isFrame) return {numbers.two(position + 5), numbers.two(position + 3)};
        if (marker == 0xD9 || marker == 0xDA) return {};  // the picture data begins without a frame
        const bool standsAlone = marker <= 0x01 || (marker >= 0xD0 && marker <= 0xD8);
        if (!standsAlone) position += numbers.two(position);
    }
}

Size tiffSize(std::string_view bytes) {
    const Numbers numbers(bytes, bytes[0] == 'I');
    const std::uint64_t directory = numbers.four(4);
    Size size;
    for (std::uint32_t index = 0; index < numbers.two(directory); ++index) {
        const std::uint64_t entry = directory + 2 + 12 * index;
        const std::uint32_t tag = numbers.two(entry);
        if (tag != 256 && tag != 257) continue;
        constexpr std::uint32_t isShort = 3;
        const std::uint32_t value =
            numbers.two(entry + 2) == isShort ? numbers.two(entry + 8) : numbers.four(entry + 8);
        (tag == 256 ? size.width : size.height) = value;
    }
    return size;
}

Size bitmapSize(std::string_view bytes) {
    const Numbers numbers(bytes, true);
    if (numbers.four(14) == 12) return {numbers.two(18), numbers.two(20)};
    const std::uint32_t height = numbers.four(22);
    return {numbers.four(18), height > 0x7FFFFFFF ? 0 - height : height};  // negative: rows from the top
}

}  // namespace

std::optional<PictureFormat> pictureFormat(std::string_view start) {
    if (start.starts_with("\xFF\xD8\xFF")) return PictureFormat::jpeg;
    if (start.starts_with("\x89PNG\r\n\x1A\n")) return PictureFormat::png;
    if (start.starts_with("GIF87a") || start.starts_with("GIF89a")) return PictureFormat::gif;
    if (start.starts_with("II*\0"sv) || start.starts_with("MM\0*"sv)) return PictureFormat::tiff;
    const Numbers numbers(start, true);
    if (start.starts_with("BM")) {
        const std::uint32_t header = numbers.two(14);
        if (header == 12 || (header >= 40 && header <= 124)) return PictureFormat::bmp;
    }
    if (start.starts_with("\xD7\xCD\xC6\x9A")) return PictureFormat::wmf;
    const std::uint32_t version = numbers.two(4);
    if ((numbers.two(0) == 1 || numbers.two(0) == 2) && numbers.two(2) == 9 && (version == 0x100 || version == 0x300)) {
        return PictureFormat::wmf;
    }
    // The first record of an EMF is its header, 88 bytes or more with the description behind them.
    if (numbers.four(0) == 1 && numbers.four(4) >= 88 && numbers.four(4) % 4 == 0 && numbers.four(4) < 0x10000 &&
        (start.size() < 44 || start.substr(40, 4) == " EMF")) {
        return PictureFormat::emf;
    }
    return std::nullopt;
}

std::optional<PictureInfo> pictureInfo(std::string_view bytes) {
    const auto format = pictureFormat(bytes);
    if (!format) return std::nullopt;
    Size size;
    switch (*format) {
        case PictureFormat::jpeg: size = jpegSize(bytes); break;
        case PictureFormat::png:
            if (bytes.size() >= 24 && bytes.substr(12, 4) == "IHDR") {
                size = {Numbers(bytes, false).four(16), Numbers(bytes, false).four(20)};
            }
            break;
        case PictureFormat::gif: size = {Numbers(bytes, true).two(6), Numbers(bytes, true).two(8)}; break;
        case PictureFormat::tiff: size = tiffSize(bytes); break;
        case PictureFormat::bmp: size = bitmapSize(bytes); break;
        case PictureFormat::emf:
        case PictureFormat::wmf: return PictureInfo{*format};
    }
    constexpr std::uint32_t most = 0x7FFFFFFF;
    if (size.width == 0 || size.height == 0 || size.width > most || size.height > most) return std::nullopt;
    return PictureInfo{*format, static_cast<std::int32_t>(size.width), static_cast<std::int32_t>(size.height)};
}

std::string_view extensionOf(PictureFormat format) {
    switch (format) {
        case PictureFormat::jpeg: return "jpg";
        case PictureFormat::png: return "png";
        case PictureFormat::gif: return "gif";
        case PictureFormat::tiff: return "tiff";
        case PictureFormat::bmp: return "bmp";
        case PictureFormat::emf: return "emf";
        case PictureFormat::wmf: return "wmf";
    }
    return {};
}

std::string_view mediaTypeOf(PictureFormat format) {
    switch (format) {
        case PictureFormat::jpeg: return "image/jpeg";
        case PictureFormat::png: return "image/png";
        case PictureFormat::gif: return "image/gif";
        case PictureFormat::tiff: return "image/tiff";
        case PictureFormat::bmp: return "image/bmp";
        case PictureFormat::emf: return "image/x-emf";
        case PictureFormat::wmf: return "image/x-wmf";
    }
    return {};
}

}  // namespace folioport::graphics
