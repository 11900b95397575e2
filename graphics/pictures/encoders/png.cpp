#include <algorithm>
#include <cmath>
#include <cstdlib>
#include <memory>
#include <span>

#include <libdeflate.h>

#include "graphics/pictures/encodePicture.h"
#include "graphics/pictures/encoders/requireEncodable.h"
#include "graphics/pictures/pixels/IndexedPicture.h"
#include "graphics/pictures/pixels/packPixels.h"
#include "platform/files/PieceDeflater.h"
#include "platform/memory/largeBuffers.h"

namespace folioport::graphics {

namespace {

enum PngColors : char { pngGray = 0, pngRgb = 2, pngPalette = 3, pngRgba = 6 };
enum PngFilter : char { noFilter = 0, paethFilter = 4 };

void appendHighestFirst(std::string& bytes, std::uint32_t number) {
    for (int shift = 24; shift >= 0; shift -= 8) bytes += static_cast<char>(number >> shift);
}

void appendChunk(std::string& file, std::string_view type, std::string_view data) {
    appendHighestFirst(file, static_cast<std::uint32_t>(data.size()));
    const std::size_t start = file.size();
    file.append(type).append(data);
    appendHighestFirst(file, libdeflate_crc32(0, &file[start], file.size() - start));
}

void appendHeader(std::string& file, const Picture& picture, PngColors colors) {
    std::string header;
    appendHighestFirst(header, picture.width);
    appendHighestFirst(header, picture.height);
    header += {picture.format == Picture::bilevel ? '\1' : '\x08', colors, 0, 0, 0};
    appendChunk(file, "IHDR", header);
}

void appendResolution(std::string& file, Resolution resolution) {
    constexpr char perMetre = 1;
    std::string data;
    for (const double dpi : {resolution.x, resolution.y}) {
        appendHighestFirst(data, static_cast<std::uint32_t>(std::lround(dpi * 100 / centimetresPerInch)));
    }
    appendChunk(file, "pHYs", data + perMetre);
}

void appendPalette(std::string& file, const IndexedPicture& indexed, bool withAlpha) {
    std::string colors, alphas;
    for (const IndexedPicture::Color& color : indexed.palette) {
        colors.append(color.begin(), color.begin() + 3);
        alphas += static_cast<char>(color[3]);
    }
    appendChunk(file, "PLTE", colors);
    if (withAlpha) appendChunk(file, "tRNS", alphas);
}

/// Each byte less that one of its neighbours to the left, above and between them which is the best guess for it.
void applyPaethFilter(const std::uint8_t* row, const std::uint8_t* above, std::size_t size, std::size_t pixelSize,
                      std::uint8_t* __restrict target) {
    for (std::size_t i = 0; i < pixelSize; ++i) target[i] = row[i] - above[i];
    for (std::size_t i = pixelSize; i < size; ++i) {
        const std::int16_t left = row[i - pixelSize], top = above[i], corner = above[i - pixelSize];
        const auto distance = [](std::int16_t value) { return std::max<std::int16_t>(value, -value); };
        const std::int16_t fromLeft = distance(top - corner), fromTop = distance(left - corner);
        const std::int16_t fromCorner = distance(left + top - 2 * corner);
        const std::int16_t upper = fromTop <= fromCorner ? top : corner;
        target[i] = static_cast<std::uint8_t>(row[i] - (fromLeft <= std::min(fromTop, fromCorner) ? left : upper));
    }
}

/// Rows of text and drawings are mostly flat, and their shapes come again: they deflate best as they are.
bool isMostlyFlat(const std::uint8_t* row, std::size_t size, std::size_t pixelSize) {
    std::uint32_t repeated = 0;
    for (std::size_t i = pixelSize; i < size; ++i) repeated += row[i] == row[i - pixelSize];
    return repeated >= size / 2;
}

struct PixelRows {
    std::string_view pixels;
    std::size_t rowSize;
    std::size_t height;
    std::size_t pixelSize;  // 0 for rows that hold no measures of colour

    std::size_t filteredSize() const { return (rowSize + 1) * height; }
};

/// Some of the rows, each behind its filter.
std::string filterRows(const PixelRows& all, std::size_t first, std::size_t last, const std::stop_token& stop) {
    const auto& [pixels, rowSize, height, pixelSize] = all;
    std::string rows;
    reserveLarge(rows, (rowSize + 1) * (last - first));
    const std::vector<std::uint8_t> black(pixelSize > 0 ? rowSize : 0);
    for (std::size_t y = first; y < last; ++y) {
        if (stop.stop_requested()) throw Cancelled();
        const auto* row = reinterpret_cast<const std::uint8_t*>(&pixels[y * rowSize]);
        const bool isFiltered = pixelSize > 0 && !isMostlyFlat(row, rowSize, pixelSize);
        rows += isFiltered ? paethFilter : noFilter;
        rows += pixels.substr(y * rowSize, rowSize);
        auto* target = reinterpret_cast<std::uint8_t*>(&rows[rows.size() - rowSize]);
        if (isFiltered) applyPaethFilter(row, y > 0 ? row - rowSize : black.data(), rowSize, pixelSize, target);
    }
    return rows;
}

constexpr int level = 4;

void appendPacked(std::string& file, std::string_view rows) {
    const std::unique_ptr<libdeflate_compressor, decltype(&libdeflate_free_compressor)> compressor(
        libdeflate_alloc_compressor(level), &libdeflate_free_compressor);
    if (!compressor) throw std::bad_alloc();
    const std::size_t room = libdeflate_zlib_compress_bound(compressor.get(), rows.size());
    const auto deflated = std::make_unique_for_overwrite<char[]>(room);
    const std::size_t size = libdeflate_zlib_compress(compressor.get(), rows.data(), rows.size(), deflated.get(), room);
    constexpr std::size_t chunkFrames = 24;  // of this chunk and the last one
    file.reserve(file.size() + size + chunkFrames);
    appendChunk(file, "IDAT", {deflated.get(), size});
}

/// Takes longer, but no second copy of the rows, and can be stopped.
void appendPackedInSteps(std::string& file, const PixelRows& rows, const std::stop_token& stop) {
    constexpr std::size_t stepSize = 1 << 20;
    PieceDeflater deflater(PieceDeflater::zlibFrame, level);
    const std::size_t rowsOfStep = stepSize / rows.rowSize + 1;
    for (std::size_t first = 0, last; first < rows.height; first = last) {
        last = std::min(first + rowsOfStep, rows.height);
        const std::string_view packed = deflater.pack(filterRows(rows, first, last, stop), last == rows.height);
        if (!packed.empty()) appendChunk(file, "IDAT", packed);
    }
}

void appendRows(std::string& file, const PixelRows& rows, const std::stop_token& stop) {
    constexpr std::size_t largestPackedAtOnce = 64 << 20;  // half a second
    if (rows.filteredSize() > largestPackedAtOnce) return appendPackedInSteps(file, rows, stop);
    appendPacked(file, filterRows(rows, 0, rows.height, stop));
}

}  // namespace

std::string encodePng(const Picture& picture, Resolution resolution, const std::stop_token& stop) {
    requireEncodable(picture, {Picture::bilevel, Picture::gray, Picture::rgb, Picture::rgba}, longestPngSide, "PNG");
    const bool hasAlpha = picture.format == Picture::rgba;
    const bool hasColors = hasAlpha || picture.format == Picture::rgb;
    const std::optional<IndexedPicture> indexed = hasColors ? indexExactly(picture) : std::nullopt;

    std::string file = "\x89PNG\r\n\x1A\n";
    appendHeader(file, picture, indexed ? pngPalette : hasAlpha ? pngRgba : hasColors ? pngRgb : pngGray);
    if (resolution.isKnown()) appendResolution(file, resolution);
    const std::size_t width = picture.width, height = picture.height;
    if (indexed) {
        appendPalette(file, *indexed, hasAlpha);
        appendRows(file, {indexed->pixels, width, height, 0}, stop);
    } else {
        const std::size_t pixelSize = picture.format == Picture::bilevel ? 0 : picture.rowSize() / width;
        appendRows(file, {picture.bytes, picture.rowSize(), height, pixelSize}, stop);
    }
    appendChunk(file, "IEND", "");
    return file;
}

std::string encodePng(const Frame& frame) { return encodePng(packPixels(frame)); }

}  // namespace folioport::graphics
