/*
 * Recognizes a picture file by its first bytes and reads its size, resolution and orientation from
 * the headers. pictureInfo picks the format, then the reader for it, and in the end turns down
 * sizes that aren't positive. The readers lean on Numbers giving 0 outside the file, so a file cut
 * short mostly shows up as a missing size and needs few checks of its own. JPEG and PNG share
 * readExif, which fills in what the info still lacks.
 */
#include "graphics/pictures/PictureInfo.h"

#include <cmath>
#include <utility>

#include "graphics/pictures/Numbers.h"
#include "graphics/pictures/forEachPngChunk.h"
#include "graphics/pictures/tiff/TiffDirectory.h"

namespace folioport::graphics {

namespace {

using namespace std::string_view_literals;

/// A size beyond the range becomes negative.
PictureInfo sized(PictureFormat format, std::uint32_t width, std::uint32_t height) {
    // pictureInfo then gives nothing for the file, as it wants both above 0.
    return {format, static_cast<std::int32_t>(width), static_cast<std::int32_t>(height)};
}

/// The format's own place for the resolution goes first.
void readExif(std::string_view exif, PictureInfo& info) {
    const PictureInfo tags = TiffDirectory(exif).info();
    if (!info.resolution.isKnown()) info.resolution = tags.resolution;
    if (info.orientation.isUpright()) info.orientation = tags.orientation;
}

/// `segment` is what follows the marker and its length.
void readJpegSegment(std::uint32_t marker, std::string_view segment, PictureInfo& info) {
    const Numbers numbers(segment, false);
    // The range has three markers that aren't frames: C4 holds Huffman tables, C8 is reserved and
    // CC is for arithmetic coding.
    const bool isFrame = marker >= 0xC0 && marker <= 0xCF && marker != 0xC4 && marker != 0xC8 && marker != 0xCC;
    // The first frame with a width counts; a later one can't replace it.
    if (isFrame && info.width == 0) {
        info.height = static_cast<std::int32_t>(numbers.two(1));
        info.width = static_cast<std::int32_t>(numbers.two(3));
        info.jpeg.components = static_cast<std::int32_t>(numbers.read(5, 1));
        info.jpeg.bitsPerComponent = static_cast<std::int32_t>(numbers.read(0, 1));
        info.jpeg.isUsual = marker <= 0xC2;
        info.jpeg.isInScans = marker == 0xC2;
    } else if (marker == 0xEE && segment.starts_with("Adobe")) {
        info.jpeg.invertsInks = true;
    } else if (marker == 0xE0 && segment.starts_with("JFIF\0"sv)) {
        enum Unit { inch = 1, centimetre = 2 };
        const double x = numbers.two(8), y = numbers.two(10);
        // This overwrites a resolution from Exif, so JFIF wins in whichever order the two come.
        // With unit 0 the numbers are just a ratio, and nothing is set.
        if (numbers.read(7, 1) == inch) info.resolution = {x, y};
        if (numbers.read(7, 1) == centimetre) info.resolution = Resolution::perCentimetre(x, y);
    } else if (constexpr auto exif = "Exif\0\0"sv; marker == 0xE1 && segment.starts_with(exif)) {
        readExif(segment.substr(exif.size()), info);
    }
}

PictureInfo jpegInfo(std::string_view bytes) {
    constexpr std::uint32_t endOfPicture = 0xD9, startOfScan = 0xDA;
    const Numbers numbers(bytes, false);
    PictureInfo info{PictureFormat::jpeg};
    // Begins behind the two bytes of the start marker.
    for (std::size_t position = 2;;) {
        // A marker may have several FF bytes before it, so the search goes to the first byte that
        // is something else. When no FF is left, npos passes through both searches and ends the
        // loop.
        position = bytes.find_first_not_of('\xFF', bytes.find('\xFF', position));
        if (position == std::string_view::npos) return info;
        const std::uint32_t marker = numbers.read(position++, 1);
        // The scan's header must lie in the file with two bytes behind it, otherwise firstScan
        // stays 0. It is the place of the length, just after the marker.
        if (marker == startOfScan && position + numbers.two(position) + 2 <= bytes.size()) {
            info.jpeg.firstScan = position;
            // A first scan with 1 of 3 components leaves the others to later scans, even in a
            // sequential file.
            if (numbers.read(position + 2, 1) < std::uint32_t(info.jpeg.components)) info.jpeg.isInScans = true;
        }
        // Stops at the first scan, because coded data follows it and not another segment.
        if (marker == endOfPicture || marker == startOfScan) return info;
        const bool standsAlone = marker <= 0x01 || (marker >= 0xD0 && marker <= 0xD8);
        const std::uint32_t length = standsAlone ? 0 : numbers.two(position);
        // The length counts its own two bytes: 16 means 14 bytes of content. Above 2 it was read
        // from within the file, so substr can't start beyond the end, and it cuts content that is
        // too long.
        if (length > 2) readJpegSegment(marker, bytes.substr(position + 2, length - 2), info);
        position += length;
    }
}

/// Whole dots per metre can't tell 300 dpi from 299.9994.
double dpiOf(std::uint32_t dotsPerMetre) {
    constexpr double step = centimetresPerInch / 100;
    const double dpi = dotsPerMetre * step;
    // 11811 dots per metre are 299.9994 dpi, less than one step of 0.0254 from 300, and become
    // 300. 2854 are about 72.49 dpi and stay as they are.
    return std::abs(dpi - std::round(dpi)) < step ? std::round(dpi) : dpi;
}

PictureInfo pngInfo(std::string_view bytes) {
    constexpr std::uint32_t perMetre = 1;
    PictureInfo info{PictureFormat::png};
    forEachPngChunk(bytes, [&, isFirst = true](std::string_view type, std::string_view chunk) mutable {
        const Numbers numbers(chunk, false);
        // The exchange comes first in the condition, so the flag falls with the first chunk of
        // whatever type. As nothing has been read before it, replacing the whole info loses
        // nothing.
        if (std::exchange(isFirst, false) && type == "IHDR")
            info = sized(info.format, numbers.four(0), numbers.four(4));
        // Any other unit gives just the shape of a pixel, not a resolution.
        if (type == "pHYs" && numbers.read(8, 1) == perMetre) {
            info.resolution = {dpiOf(numbers.four(0)), dpiOf(numbers.four(4))};
        }
        if (type == "eXIf") readExif(chunk, info);
    });
    return info;
}

PictureInfo bitmapInfo(std::string_view bytes) {
    const Numbers numbers(bytes, true);
    // The header of 12 bytes has sizes of 16 bits, the longer ones have 32.
    if (numbers.four(14) == 12) return sized(PictureFormat::bmp, numbers.two(18), numbers.two(20));
    const std::uint32_t height = numbers.four(22);  // negative: rows from the top
    // 0xFFFFFF9C is -100 and gives 100. 0x80000000 is its own negative, so it stays negative and
    // is turned down.
    return sized(PictureFormat::bmp, numbers.four(18), height > 0x7FFFFFFF ? 0 - height : height);
}

}  // namespace

std::optional<PictureFormat> pictureFormat(std::string_view start) {
    if (start.starts_with("\xFF\xD8\xFF")) return PictureFormat::jpeg;
    if (start.starts_with("\x89PNG\r\n\x1A\n")) return PictureFormat::png;
    if (start.starts_with("GIF87a") || start.starts_with("GIF89a")) return PictureFormat::gif;
    // The zero bytes need the sv literals; as a plain C string the second would end after MM.
    if (start.starts_with("II*\0"sv) || start.starts_with("MM\0*"sv)) return PictureFormat::tiff;
    const Numbers numbers(start, true);
    if (start.starts_with("BM")) {
        // Two letters could begin a text as well, so the size of the header must fit too. It ends
        // at byte 16, the furthest that a short start has to reach.
        const std::uint32_t header = numbers.two(14);
        if (header == 12 || (header >= 40 && header <= 124)) return PictureFormat::bmp;
    }
    if (start.starts_with("\xD7\xCD\xC6\x9A")) return PictureFormat::wmf;
    const std::uint32_t version = numbers.two(4);
    // A plain WMF has no signature, so kind, header size in words and version must all match.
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
    PictureInfo info{*format};
    switch (*format) {
        case PictureFormat::jpeg: info = jpegInfo(bytes); break;
        case PictureFormat::png: info = pngInfo(bytes); break;
        case PictureFormat::gif: info = sized(*format, Numbers(bytes, true).two(6), Numbers(bytes, true).two(8)); break;
        case PictureFormat::tiff: info = TiffDirectory(bytes).info(); break;
        case PictureFormat::bmp: info = bitmapInfo(bytes); break;
        case PictureFormat::emf:
        // Returns before the check below, which would refuse these for their size of 0.
        case PictureFormat::wmf: return info;
    }
    return info.width > 0 && info.height > 0 ? std::optional(info) : std::nullopt;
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
