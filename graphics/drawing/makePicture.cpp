/*
 * Makes pictures from files, video frames and gradients, and checks whether a picture is complete.
 * A file's bytes are kept as they are, with just the size read from them. Frames and gradients
 * instead supply rows of Rgba to one shared function, which collects them and drops the alpha
 * bytes if all pixels are opaque. Files and frames that can't be used give an empty pointer.
 */
#include "graphics/drawing/makePicture.h"

#include <vector>

#include "graphics/drawing/GradientShader.h"
#include "graphics/pictures/PictureInfo.h"

namespace folioport::graphics {
namespace {

/// The low bits of a frame's colour space.
enum FrameColors : std::int32_t { frameBgra = 64, frameBgr = 512, frame555 = 1024, frame555Too = 2048 };

// A colour space that isn't listed counts as four bytes per pixel.
std::size_t framePixelSize(std::int32_t colors) {
    if (colors == frameBgr) return 3;
    return colors == frame555 || colors == frame555Too ? 2 : 4;
}

// Colours are stored blue first. A pixel of two bytes is a word with its low byte first and five
// bits per colour, which are stretched to eight: 31 gives 255 and 16 gives 131. The caller may ask
// for alpha only with four-byte pixels, as bytes[3] is read then.
Rgba framePixel(const std::uint8_t* bytes, std::size_t size, bool withAlpha) {
    if (size > 2) return {bytes[2], bytes[1], bytes[0], withAlpha ? bytes[3] : std::uint8_t(255)};
    const auto part = [word = bytes[0] | bytes[1] << 8](int shift) {
        return static_cast<std::uint8_t>((word >> shift & 31) * 255 / 31);
    };
    return {part(10), part(5), part(0)};
}

/// An `rgba` picture from its rows; `rgb` when all is opaque.
template <class FillRow>
std::shared_ptr<const Picture> pictureOfRows(std::int32_t width, std::int32_t height, FillRow fillRow) {
    Picture picture{Picture::rgba, width, height};
    picture.bytes.reserve(picture.rowSize() * height);
    std::vector<Rgba> row(width);
    bool opaque = true;
    for (std::int32_t y = 0; y < height; ++y) {
        fillRow(y, std::span(row));
        // After the first row that isn't opaque, the remaining rows are no longer tested.
        opaque = opaque && std::ranges::all_of(row, [](Rgba color) { return color.alpha == 255; });
        picture.bytes.append(reinterpret_cast<const char*>(row.data()), picture.rowSize());
    }
    if (opaque) {
        picture.format = Picture::rgb;
        const std::size_t pixels = picture.bytes.size() / 4;
        // Packs in place, which works because it runs forwards and each pixel moves towards the
        // front: pixel 1 goes from bytes 4 to 6 to bytes 3 to 5. Pixel 0 is already in its place.
        for (std::size_t i = 1; i < pixels; ++i) std::copy_n(&picture.bytes[4 * i], 3, &picture.bytes[3 * i]);
        picture.bytes.resize(3 * pixels);
    }
    return std::make_shared<const Picture>(std::move(picture));
}

// Dividing by the height avoids a product that might overflow, and needs the test for a positive
// height before it. With 3 rows of 10 bytes, 29 bytes give 9 and fail.
bool hasAllRows(const Picture& picture) {
    return picture.width > 0 && picture.height > 0 && picture.bytes.size() / picture.height >= picture.rowSize();
}

}  // namespace

std::shared_ptr<const Picture> pictureOfFile(std::string bytes) {
    const auto info = pictureInfo(bytes);
    if (!info || info->width <= 0 || info->height <= 0) return nullptr;
    return std::make_shared<const Picture>(Picture{Picture::file, info->width, info->height, std::move(bytes)});
}

std::shared_ptr<const Picture> pictureOfFrame(IKwUncompressedVideoFrame& frame, bool withAlpha) {
    const std::int32_t width = frame.Width(), height = frame.Height();
    if (width <= 0 || height <= 0) return nullptr;
    const std::int32_t colors = frame.ColorSpace() & 0x7FFFFFFF;
    const std::size_t pixelSize = framePixelSize(colors), rowSize = pixelSize * width;
    // A stride that is shorter than a row, including 0 or a negative one, is replaced by the row
    // size.
    const std::size_t stride = std::max<std::int64_t>(frame.Stride(0), rowSize);
    const std::span<const std::uint8_t> buffer = frame.Buffer();
    // The last row needs no padding: two rows of 30 bytes with a stride of 32 take 62 bytes, not
    // 64.
    if (buffer.size() < stride * (height - 1) + rowSize) return nullptr;

    // In other formats a fourth byte is either absent or not known to be alpha, so those frames
    // count as opaque.
    withAlpha = withAlpha && colors == frameBgra;
    return pictureOfRows(width, height, [&](std::int32_t y, std::span<Rgba> row) {
        for (std::size_t x = 0; x < row.size(); ++x) {
            row[x] = framePixel(&buffer[y * stride + x * pixelSize], pixelSize, withAlpha);
        }
    });
}

std::shared_ptr<const Picture> pictureOfGradient(const Gradient& gradient, const Matrix& toPage, const Box& area) {
    // A side of 210 mm gets 1654 pixels; one of 400 mm would get 3150 and is cut to 2400. Each
    // side is limited on its own, so pixels needn't be square.
    static constexpr double pixelsPerMillimetre = 200 / millimetresPerInch, longestSide = 2400;
    const auto pixels = [](double length) {
        return static_cast<std::int32_t>(std::clamp(std::ceil(length * pixelsPerMillimetre), 1.0, longestSide));
    };
    const std::int32_t width = pixels(area.width), height = pixels(area.height);
    // Scales by the final pixel counts rather than by the resolution, so that the whole area still
    // fits after rounding or cutting.
    const Matrix toPixels =
        Matrix::translation(-area.x, -area.y).then(Matrix::scaling(width / area.width, height / area.height));
    const GradientShader shader(gradient, toPage.then(toPixels));
    return pictureOfRows(width, height, [&](std::int32_t y, std::span<Rgba> row) { shader.shade(0, y, row); });
}

bool isSound(const Picture& picture) {
    // Coded data has no row size to measure against, so here, as for a file below, the bytes
    // merely have to be there.
    if (picture.format == Picture::pdfImage) return picture.coding && !picture.bytes.empty();
    if (const Picture* mask = picture.mask.get()) {
        if ((mask->format != Picture::bilevel && mask->format != Picture::gray) || !hasAllRows(*mask)) return false;
    }
    return picture.format == Picture::file ? !picture.bytes.empty() : hasAllRows(picture);
}

}  // namespace folioport::graphics
