#include <algorithm>
#include <csetjmp>
#include <cstring>
#include <optional>
#include <unordered_map>

#include <png.h>

#include "graphics/pictures/encodePicture.h"
#include "platform/object/Failure.h"

namespace folioport::graphics {

namespace {

/// A picture with few colours: each pixel is the position of its colour.
struct IndexedFrame {
    std::vector<png_color> colors;
    std::vector<png_byte> alphas;
    std::vector<std::uint8_t> pixels;
};

/// Nothing for a picture with more than 256 colours.
std::optional<IndexedFrame> indexed(const Frame& frame) {
    IndexedFrame result;
    result.pixels.reserve(frame.pixels.size() / 4);
    std::unordered_map<std::uint32_t, std::uint8_t> positions;
    std::uint32_t last = 0;
    std::uint8_t position = 0;
    for (std::size_t i = 0; i < frame.pixels.size(); i += 4) {
        std::uint32_t color = 0;
        std::memcpy(&color, &frame.pixels[i], 4);
        if (color != last || positions.empty()) {
            const auto [entry, isNew] = positions.try_emplace(color, static_cast<std::uint8_t>(result.colors.size()));
            if (isNew) {
                if (result.colors.size() == 256) return std::nullopt;
                result.colors.push_back({frame.pixels[i], frame.pixels[i + 1], frame.pixels[i + 2]});
                result.alphas.push_back(frame.pixels[i + 3]);
            }
            last = color;
            position = entry->second;
        }
        result.pixels.push_back(position);
    }
    return result;
}

/// All state that a jump out of the library must leave whole.
struct PngEncoder {
    png_structp png = nullptr;
    png_infop info = nullptr;
    std::string bytes;

    ~PngEncoder() { png_destroy_write_struct(&png, &info); }

    void encode(const Frame& frame, const std::optional<IndexedFrame>& few);
};

bool isOpaque(const Frame& frame) {
    for (std::size_t i = 3; i < frame.pixels.size(); i += 4)
        if (frame.pixels[i] != 255) return false;
    return true;
}

void PngEncoder::encode(const Frame& frame, const std::optional<IndexedFrame>& few) {
    png = png_create_write_struct(PNG_LIBPNG_VER_STRING, nullptr, nullptr, nullptr);
    if (png) info = png_create_info_struct(png);
    if (!info) throw std::bad_alloc();
    if (setjmp(png_jmpbuf(png))) throw Failure(errorUnexpected, "a picture can't be written as PNG");
    const auto write = [](png_structp target, png_bytep data, std::size_t size) {
        static_cast<std::string*>(png_get_io_ptr(target))->append(reinterpret_cast<const char*>(data), size);
    };
    png_set_write_fn(png, &bytes, write, nullptr);
    constexpr png_uint_32 anyLength = 0x7FFFFFFF;
    png_set_user_limits(png, anyLength, anyLength);
    const bool hasAlpha = !few && !isOpaque(frame);
    const int colorType = few ? PNG_COLOR_TYPE_PALETTE : hasAlpha ? PNG_COLOR_TYPE_RGB_ALPHA : PNG_COLOR_TYPE_RGB;
    png_set_IHDR(png, info, frame.width, frame.height, 8, colorType, PNG_INTERLACE_NONE, PNG_COMPRESSION_TYPE_DEFAULT,
                 PNG_FILTER_TYPE_DEFAULT);
    if (few) {
        const int count = static_cast<int>(few->colors.size());
        png_set_PLTE(png, info, few->colors.data(), count);
        if (std::ranges::any_of(few->alphas, [](png_byte alpha) { return alpha != 255; }))
            png_set_tRNS(png, info, few->alphas.data(), count, nullptr);
    }
    png_write_info(png, info);
    if (!few && !hasAlpha) png_set_filler(png, 0, PNG_FILLER_AFTER);
    const std::vector<std::uint8_t>& pixels = few ? few->pixels : frame.pixels;
    const std::size_t rowSize = pixels.size() / frame.height;
    for (std::size_t y = 0; y < std::size_t(frame.height); ++y) png_write_row(png, &pixels[y * rowSize]);
    png_write_end(png, info);
}

}  // namespace

std::string encodePng(const Frame& frame) {
    PngEncoder encoder;
    encoder.encode(frame, indexed(frame));
    return std::move(encoder.bytes);
}

}  // namespace folioport::graphics
