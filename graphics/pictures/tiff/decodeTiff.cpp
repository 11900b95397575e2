#include "graphics/pictures/tiff/decodeTiff.h"

#include <algorithm>
#include <memory>
#include <optional>
#include <unordered_set>

#include "graphics/pictures/decoders/decoders.h"
#include "graphics/pictures/pixels/packPixels.h"
#include "graphics/pictures/tiff/TiffFile.h"

namespace folioport::graphics {

namespace {

/// The format of a picture whose rows the file has as they are wanted, but for being negative.
std::optional<Picture::Format> plainFormat(const TiffFile& tiff) {
    std::uint16_t colors = 0;
    if (TIFFIsTiled(tiff) || !TIFFGetField(tiff, TIFFTAG_PHOTOMETRIC, &colors)) return std::nullopt;
    const auto bits = tiff.field<std::uint16_t>(TIFFTAG_BITSPERSAMPLE);
    const auto samples = tiff.field<std::uint16_t>(TIFFTAG_SAMPLESPERPIXEL);
    const bool isGray = samples == 1 && (colors == PHOTOMETRIC_MINISBLACK || colors == PHOTOMETRIC_MINISWHITE);
    const bool isRgb = samples == 3 && colors == PHOTOMETRIC_RGB &&
                       tiff.field<std::uint16_t>(TIFFTAG_PLANARCONFIG) == PLANARCONFIG_CONTIG;
    if (isGray && bits == 1) return Picture::bilevel;
    if (isGray && bits == 8) return Picture::gray;
    if (isRgb && bits == 8) return Picture::rgb;
    return std::nullopt;
}

Picture readPlainRows(const TiffFile& tiff, Picture::Format format) {
    const auto width = tiff.field<std::uint32_t>(TIFFTAG_IMAGEWIDTH);
    const auto height = tiff.field<std::uint32_t>(TIFFTAG_IMAGELENGTH);
    checkPictureSize(width, height);
    Picture picture{format, static_cast<std::int32_t>(width), static_cast<std::int32_t>(height)};
    const std::size_t rowSize = picture.rowSize();
    if (TIFFScanlineSize64(tiff) != rowSize) throw pictureFailure("damaged TIFF");
    // Memory that a damaged file doesn't fill is never touched.
    picture.bytes.reserve(rowSize * height);
    for (std::uint32_t y = 0; y < height; ++y) {
        picture.bytes.append(rowSize, 0);
        if (TIFFReadScanline(tiff, &picture.bytes[y * rowSize], y) < 0) throw pictureFailure("damaged TIFF");
    }
    if (tiff.field<std::uint16_t>(TIFFTAG_PHOTOMETRIC) == PHOTOMETRIC_MINISWHITE) {
        for (char& byte : picture.bytes) byte = static_cast<char>(~byte);
    }
    return picture;
}

/// The library answers colours that are multiplied with their alpha.
void divideByAlpha(const std::uint32_t* pixel, std::vector<std::uint8_t>& row) {
    for (std::size_t i = 0; i < row.size(); i += 4, ++pixel) {
        const std::uint32_t alpha = TIFFGetA(*pixel);
        const auto color = [&](std::uint32_t value) {
            if (alpha != 0 && alpha != 255) value = std::min<std::uint32_t>((value * 255 + alpha / 2) / alpha, 255);
            return static_cast<std::uint8_t>(value);
        };
        row[i] = color(TIFFGetR(*pixel));
        row[i + 1] = color(TIFFGetG(*pixel));
        row[i + 2] = color(TIFFGetB(*pixel));
        row[i + 3] = static_cast<std::uint8_t>(alpha);
    }
}

/// Reads pixels of any kind, one strip or row of tiles at a time.
void readBands(const TiffFile& tiff, FrameBuilder& frame) {
    TIFFRGBAImage image{};
    char reason[1024] = "";
    constexpr int stopsAtErrors = 1;
    if (!TIFFRGBAImageBegin(&image, tiff, stopsAtErrors, reason)) throw pictureFailure(reason);
    const std::unique_ptr<TIFFRGBAImage, decltype(&TIFFRGBAImageEnd)> end(&image, &TIFFRGBAImageEnd);
    image.orientation = image.req_orientation = ORIENTATION_TOPLEFT;
    frame.begin(image.width, image.height);

    const auto stored = tiff.field<std::uint32_t>(TIFFIsTiled(tiff) ? TIFFTAG_TILELENGTH : TIFFTAG_ROWSPERSTRIP);
    if (TIFFIsTiled(tiff)) checkPictureSize(tiff.field<std::uint32_t>(TIFFTAG_TILEWIDTH), stored);
    const std::uint32_t bandHeight = std::clamp<std::uint32_t>(stored, 1, image.height);
    const auto band = std::make_unique_for_overwrite<std::uint32_t[]>(std::size_t{image.width} * bandHeight);
    std::vector<std::uint8_t> row(std::size_t{4} * image.width);
    for (std::uint32_t top = 0; top < image.height; top += bandHeight) {
        const std::uint32_t rows = std::min(bandHeight, image.height - top);
        image.row_offset = static_cast<int>(top);
        if (!TIFFRGBAImageGet(&image, band.get(), image.width, rows)) throw pictureFailure("damaged TIFF");
        for (std::size_t y = 0; y < rows; ++y) {
            divideByAlpha(&band[y * image.width], row);
            frame.addRow(row.data());
        }
    }
}

}  // namespace

std::vector<TiffDirectory> tiffPages(std::string_view bytes) {
    std::vector<TiffDirectory> pages;
    std::unordered_set<std::uint64_t> seen;
    std::uint64_t room = bytes.size();  // directories don't overlap
    for (auto directory = std::optional(TiffDirectory(bytes)); directory && seen.insert(directory->position()).second;
         directory = directory->next()) {
        if (directory->isPage()) pages.push_back(*directory);
        if (directory->size() > room) break;
        room -= directory->size();
    }
    if (pages.empty()) pages.emplace_back(bytes);
    return pages;
}

Picture decodeTiffPage(std::string_view bytes, const TiffDirectory& page) {
    const TiffFile tiff(bytes, page.position());
    if (const auto format = plainFormat(tiff)) return readPlainRows(tiff, *format);
    FrameBuilder frame({});
    readBands(tiff, frame);
    return packPixels(frame.finish());
}

void decodeTiff(std::string_view bytes, FrameBuilder& frame) {
    readBands(TiffFile(bytes, TiffDirectory(bytes).position()), frame);
}

}  // namespace folioport::graphics
