/*
 * Chooses how a picture is stored and splits it into an image and a soft mask. A stencil becomes
 * an image mask; other pictures first try a direct way that avoids decoding. If that gives
 * nothing, the picture becomes an RGBA frame, its alpha is taken out, and the colours are packed.
 * Alpha and the picture's own mask are then multiplied into a single soft mask, because an image
 * can refer to one.
 */
#include "components/pdfwriter/pictures/pictureImage.h"

#include "components/pdfwriter/pictures/codedImage.h"
#include "components/pdfwriter/pictures/jpegImage.h"
#include "components/pdfwriter/pictures/pngImage.h"
#include "graphics/pictures/costOfDecoding.h"
#include "graphics/pictures/decodePicture.h"
#include "graphics/pictures/pixels/packPixels.h"

namespace folioport::pdfwriter {

namespace {

constexpr std::uint8_t fullSample = 255;

std::size_t pixelCount(const Picture& picture) { return std::size_t(picture.width) * picture.height; }

/// Of a picture with one sample for each pixel.
std::uint8_t sampleAt(const Picture& picture, std::size_t x, std::size_t y) {
    const char* row = &picture.bytes[y * picture.rowSize()];
    if (picture.format == Picture::gray) return row[x];
    // The shift binds before the &, and the leftmost pixel is the highest bit: x = 10 tests 0x20
    // of byte 1.
    return row[x / 8] & 0x80 >> x % 8 ? fullSample : 0;
}

/// Takes `gray`, `rgb` and `rgba`.
graphics::Frame frameOf(const Picture& picture) {
    graphics::Frame frame{picture.width, picture.height,
                          std::vector<std::uint8_t>(4 * pixelCount(picture), fullSample)};
    // Gives 1, 3 or 4 bytes for a pixel. With one byte the step is 0, so gray is read three times,
    // for red, green and blue.
    const std::size_t size = picture.rowSize() / picture.width, step = size > 1 ? 1 : 0;
    const char* source = picture.bytes.data();
    for (auto pixel = frame.pixels.begin(); pixel != frame.pixels.end(); pixel += 4, source += size) {
        pixel[0] = source[0];
        pixel[1] = source[step];
        pixel[2] = source[2 * step];
        // Without a fourth byte, alpha stays at the 255 that the frame was filled with.
        if (size == 4) pixel[3] = source[3];
    }
    return frame;
}

bool isOpaque(const graphics::Frame& frame) {
    for (std::size_t alpha = 3; alpha < frame.pixels.size(); alpha += 4)
        if (frame.pixels[alpha] != fullSample) return false;
    return true;
}

/// Leaves the frame opaque; nothing when it was so before.
std::optional<Picture> takeAlpha(graphics::Frame& frame) {
    if (isOpaque(frame)) return std::nullopt;
    Picture alpha{Picture::gray, frame.width, frame.height, std::string(frame.pixels.size() / 4, 0)};
    for (std::size_t index = 0; index < alpha.bytes.size(); ++index) {
        // Takes the alpha and puts 255 in its place in one go, so the colours left behind can be
        // packed without alpha.
        alpha.bytes[index] = static_cast<char>(std::exchange(frame.pixels[4 * index + 3], fullSample));
    }
    return alpha;
}

/// What two masks let through together, at the size of the finer one.
Picture multiplied(const Picture& one, const Picture& other) {
    // Swaps at most once, since the comparison is strict. From here on `one` has at least as many
    // pixels.
    if (pixelCount(one) < pixelCount(other)) return multiplied(other, one);
    Picture product{Picture::gray, one.width, one.height};
    product.bytes.reserve(pixelCount(one));
    for (std::size_t y = 0; y < std::size_t(one.height); ++y) {
        for (std::size_t x = 0; x < std::size_t(one.width); ++x) {
            // Picks the nearest lower sample of the coarser mask: with widths of 100 and 50, x =
            // 99 reads column 49.
            const int factor = sampleAt(other, x * other.width / one.width, y * other.height / one.height);
            // 255 leaves the other factor as it is, 0 gives 0, and 128 with 128 gives 64.
            product.bytes += static_cast<char>(sampleAt(one, x, y) * factor / fullSample);
        }
    }
    return product;
}

/// Takes `bilevel`, `gray`, `rgb` and `pdfImage`.
ImageData narrowestImage(const Picture& picture, const std::stop_token& stop) {
    if (picture.format == Picture::pdfImage) return codedImage(picture, picture.bytes);
    // Empty when there is no narrower form, and then the picture itself is packed.
    const std::optional<Picture> narrower = graphics::narrowed(picture);
    return packedImage(narrower ? *narrower : picture, stop);
}

/// An image mask can't have a soft mask, so the picture's mask goes into its bits.
ImageData stencilImage(const Picture& stencil) {
    if (stencil.mask) {
        // The product is gray, so it goes through a frame to be packed into one bit per pixel
        // again. The inner call then takes the part below for pictures without a mask.
        const graphics::Frame shown = frameOf(multiplied(stencil, *stencil.mask));
        return stencilImage(graphics::packPixels(
            {graphics::PixelView::rgba, shown.width, shown.height, shown.pixels.data()}, Picture::bilevel));
    }
    // Drops whatever follows the last row.
    ImageData image(stencil.width, stencil.height, 1, stencil.bytes.substr(0, stencil.rowSize() * stencil.height));
    image.dictionary.Add("ImageMask", true);
    // By default a 0 bit of an image mask paints. The reversed range makes the 1 bits paint.
    image.dictionary.Add("Decode", CPdfArray{1, 0});
    // These bits are raw, unlike the data of the other images here, which come with a Filter of
    // their own.
    image.compression = Compression::flate;
    return image;
}

/// The image of a picture that has no alpha, and needn't be decoded.
std::optional<ImageData> directImage(const Picture& picture, Inflater& inflater, const std::stop_token& stop) {
    // An empty result sends the picture to decoding, where its alpha can be taken out.
    if (picture.format == Picture::rgba) return std::nullopt;
    if (picture.format != Picture::file) return narrowestImage(picture, stop);
    const auto info = graphics::pictureInfo(picture.bytes);
    if (!info) return std::nullopt;
    if (info->format == graphics::PictureFormat::png) return pngImage(picture.bytes, inflater, stop);
    // A JPEG file with other than 8 bits per component is decoded, as are files for which
    // jpegImage gives nothing.
    return info->jpeg.bitsPerComponent == 8 ? jpegImage(picture.bytes, *info) : std::nullopt;
}

}  // namespace

MaskedImage pictureImage(const Picture& picture, Inflater& inflater, const std::stop_token& stop,
                         const graphics::Workload& work) {
    constexpr double costOfPixel = 8;  // nanoseconds
    if (picture.format == Picture::stencil) return {stencilImage(picture)};

    std::optional<ImageData> image = directImage(picture, inflater, stop);
    std::optional<Picture> alpha;
    if (!image) {
        const bool isFile = picture.format == Picture::file;
        // Counted before the work starts. An RGBA picture of 1,000 by 1,000 pixels comes to
        // 8,000,000, or 8 milliseconds.
        work.count(costOfPixel * pixelCount(picture) + (isFile ? graphics::costOfDecoding(picture.bytes) : 0));
        auto frame = isFile ? graphics::decodePicture(picture.bytes, {}, stop) : frameOf(picture);
        // Has to come before packing, which should see opaque pixels.
        alpha = takeAlpha(frame);
        const Picture colors = graphics::packPixels(frame, stop);
        frame = {};  // a large one takes nearly a gigabyte
        image = packedImage(colors, stop);
    }
    if (alpha && picture.mask) alpha = multiplied(*alpha, *picture.mask);
    // Points into `alpha` or at the picture's mask, both of which outlive the return expression.
    const Picture* mask = alpha ? &*alpha : picture.mask.get();
    return {std::move(*image), mask ? std::optional(narrowestImage(*mask, stop)) : std::nullopt};
}

}  // namespace folioport::pdfwriter
