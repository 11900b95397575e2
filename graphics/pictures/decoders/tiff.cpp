#include <algorithm>
#include <cstdarg>
#include <cstring>
#include <memory>

#include <tiffio.h>

#include "graphics/pictures/decoders/decoders.h"

namespace folioport::graphics {

namespace {

/// A file in memory, as the library wants to see it.
struct Source {
    std::string_view bytes;
    std::uint64_t position = 0;
};

tmsize_t readBytes(thandle_t handle, void* target, tmsize_t size) {
    auto& source = *static_cast<Source*>(handle);
    const std::uint64_t left = source.bytes.size() - std::min<std::uint64_t>(source.position, source.bytes.size());
    const std::uint64_t count = std::min<std::uint64_t>(left, size);
    if (count > 0) std::memcpy(target, source.bytes.data() + source.position, count);
    source.position += count;
    return static_cast<tmsize_t>(count);
}
tmsize_t writeNothing(thandle_t, void*, tmsize_t) { return 0; }
toff_t seek(thandle_t handle, toff_t offset, int origin) {
    auto& source = *static_cast<Source*>(handle);
    const std::uint64_t base = origin == SEEK_SET ? 0 : origin == SEEK_CUR ? source.position : source.bytes.size();
    return source.position = base + offset;
}
int close(thandle_t) { return 0; }
toff_t sizeOf(thandle_t handle) { return static_cast<Source*>(handle)->bytes.size(); }
int map(thandle_t handle, void** base, toff_t* size) {
    const std::string_view bytes = static_cast<Source*>(handle)->bytes;
    *base = const_cast<char*>(bytes.data());
    *size = bytes.size();
    return 1;
}
void unmap(thandle_t, void*, toff_t) {}
int ignore(TIFF*, void*, const char*, const char*, std::va_list) { return 1; }

}  // namespace

void decodeTiff(std::string_view bytes, FrameBuilder& frame) {
    Source source{bytes};
    const std::unique_ptr<TIFFOpenOptions, decltype(&TIFFOpenOptionsFree)> options(TIFFOpenOptionsAlloc(),
                                                                                   &TIFFOpenOptionsFree);
    TIFFOpenOptionsSetErrorHandlerExtR(options.get(), ignore, nullptr);
    TIFFOpenOptionsSetWarningHandlerExtR(options.get(), ignore, nullptr);
    const std::unique_ptr<TIFF, decltype(&TIFFClose)> tiff(
        TIFFClientOpenExt("picture", "r", &source, readBytes, writeNothing, seek, close, sizeOf, map, unmap,
                          options.get()),
        &TIFFClose);
    if (!tiff) throw pictureFailure("no TIFF");

    std::uint32_t width = 0;
    std::uint32_t height = 0;
    TIFFGetField(tiff.get(), TIFFTAG_IMAGEWIDTH, &width);
    TIFFGetField(tiff.get(), TIFFTAG_IMAGELENGTH, &height);
    checkPictureSize(width, height);
    // Memory that a damaged file doesn't fill is never touched.
    const auto pixels = std::make_unique_for_overwrite<std::uint32_t[]>(std::size_t{width} * height);
    constexpr int stopsAtErrors = 1;
    if (!TIFFReadRGBAImageOriented(tiff.get(), width, height, pixels.get(), ORIENTATION_TOPLEFT, stopsAtErrors))
        throw pictureFailure("damaged TIFF");

    frame.begin(width, height);
    std::vector<std::uint8_t> row(std::size_t{4} * width);
    for (std::size_t y = 0; y < height; ++y) {
        const std::uint32_t* pixel = &pixels[y * width];
        for (std::size_t i = 0; i < row.size(); i += 4, ++pixel) {
            // The library multiplies colours with their alpha.
            const std::uint32_t alpha = TIFFGetA(*pixel);
            const auto color = [&](std::uint32_t value) {
                return static_cast<std::uint8_t>(alpha == 0 ? 0 : std::min<std::uint32_t>(value * 255 / alpha, 255));
            };
            row[i] = color(TIFFGetR(*pixel));
            row[i + 1] = color(TIFFGetG(*pixel));
            row[i + 2] = color(TIFFGetB(*pixel));
            row[i + 3] = static_cast<std::uint8_t>(alpha);
        }
        frame.addRow(row.data());
    }
}

}  // namespace folioport::graphics
