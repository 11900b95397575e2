#include <algorithm>
#include <memory>
#include <optional>

#include "components/rarepictures/CKwRarePictures.h"
#include "components/rarepictures/tiff/TiffRows.h"
#include "components/rarepictures/tiff/TiffSamples.h"
#include "graphics/pictures/decoders/FrameBuilder.h"
#include "graphics/pictures/pixels/packPixels.h"

namespace folioport {

using namespace graphics;
using namespace rarepictures;

namespace {

Picture readPlainRows(const TiffFile& tiff, Picture::Format format, bool isNegative, const std::stop_token& stop) {
    Picture picture{format, tiff.width(), tiff.height()};
    // Memory that a damaged file doesn't fill is never touched.
    picture.bytes.reserve(picture.rowSize() * picture.height);
    TiffRows rows(tiff);
    for (std::int32_t y = 0; y < picture.height; ++y) {
        if (stop.stop_requested()) throw Cancelled();
        picture.bytes += rows.next();
    }
    if (isNegative) {
        for (char& byte : picture.bytes) byte = static_cast<char>(~byte);
    }
    return picture;
}

void readSamples(const TiffFile& tiff, const TiffSamples& samples, FrameBuilder& frame) {
    TiffRows rows(tiff);
    std::vector<std::uint8_t> pixels(std::size_t{4} * tiff.width());
    for (std::int32_t y = 0, height = tiff.height(); y < height; ++y) {
        samples.convert(rows.next(), pixels);
        frame.addRow(pixels.data());
    }
}

/// The library turns palettes, separate planes, YCbCr and Lab into colours, one strip or row of tiles at a time.
void readBands(const TiffFile& tiff, FrameBuilder& frame) {
    TIFFRGBAImage image{};
    char reason[1024] = "";
    constexpr int stopsAtErrors = 1;
    if (!TIFFRGBAImageBegin(&image, tiff, stopsAtErrors, reason)) throw pictureFailure("a TIFF of an unknown kind");
    const std::unique_ptr<TIFFRGBAImage, decltype(&TIFFRGBAImageEnd)> end(&image, &TIFFRGBAImageEnd);
    image.orientation = image.req_orientation = ORIENTATION_TOPLEFT;

    const std::uint32_t bandHeight = tiff.bandHeight();
    const auto band = std::make_unique_for_overwrite<std::uint32_t[]>(std::size_t{image.width} * bandHeight);
    for (std::uint32_t top = 0; top < image.height; top += bandHeight) {
        const std::uint32_t rows = std::min(bandHeight, image.height - top);
        image.row_offset = static_cast<int>(top);
        requireSoundTiff(TIFFRGBAImageGet(&image, band.get(), image.width, rows));
        for (std::size_t y = 0; y < rows; ++y) {
            auto* row = reinterpret_cast<std::uint8_t*>(&band[y * image.width]);  // red is the lowest byte
            for (std::size_t x = 0; x < image.width; ++x) divideByAlpha(row + 4 * x);
            frame.addRow(row);
        }
    }
}

void readPixels(const TiffFile& tiff, FrameBuilder& frame) {
    frame.begin(tiff.width(), tiff.height());
    const auto samples = TiffSamples::of(tiff);
    samples ? readSamples(tiff, *samples, frame) : readBands(tiff, frame);
}

}  // namespace

Picture CKwRarePictures::DecodeTiffPage(std::string_view bytes, std::uint64_t position,
                                        const std::stop_token& stop) const {
    const TiffFile tiff(bytes, position);
    const auto samples = TiffSamples::of(tiff);
    if (samples && samples->plainFormat()) {
        return readPlainRows(tiff, *samples->plainFormat(), samples->isNegative(), stop);
    }
    FrameBuilder frame({}, stop);
    readPixels(tiff, frame);
    return packPixels(frame.finish(), stop);
}

void CKwRarePictures::DecodeTiff(std::string_view bytes, std::uint64_t position, FrameBuilder& frame) const {
    readPixels(TiffFile(bytes, position), frame);
}

}  // namespace folioport
