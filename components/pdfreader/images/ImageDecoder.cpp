/*
 * Picks the cheapest form in which an image's stream can be handed over: the JPEG file as it is,
 * packed bits, or converted pixels. The layout is settled at construction from the dictionary and
 * the stream's header, and without one the reading methods answer nothing. Bits and pixels are
 * read from stream_, which runs through once, while jpegFile() opens a chain of its own. That is
 * why colors() can try the file first and still fall back on pixels().
 */
#include "components/pdfreader/images/ImageDecoder.h"

#include "components/pdfreader/filters/pictures/JPXStream.h"
#include "components/pdfreader/images/readPixels.h"
#include "components/pdfreader/objects/PdfArray.h"
#include "graphics/pictures/PictureInfo.h"

namespace folioport::pdfreader {
namespace {

// The entry stands in the PDF and not in the JPEG's own bytes, so a file passed on alone would
// lose it. With several filters the parameters are an array, hence the look into its elements.
bool namesColorTransform(const PdfObject& image) {
    const auto namesIt = [](const PdfObject& parameters) { return !parameters.dictGet("ColorTransform").isNull(); };
    const PdfObject& parameters = image.dictGet("DecodeParms", "DP");
    return namesIt(parameters) || std::ranges::any_of(parameters.asArray().elements(), namesIt);
}

/// Whether the samples 0 and 1 show as the two grays.
bool showsBitsAs(RowConverter& converter, std::array<std::uint8_t, 2> grays) {
    // One row of two pixels is converted as a trial. A converter to rgb answers with six bytes,
    // which can't equal two grays.
    constexpr std::array<std::uint8_t, 2> bits{0, 1};
    return std::ranges::equal(converter.convert(bits), grays);
}

/// In nanoseconds, beside what its pixels cost who paints them. A flat picture has up to eight blocks in each byte, and
/// another filter can make its file vanish.
double costOfJpeg(std::size_t size, const ImageLayout& layout) {
    constexpr double ofByte = 5, ofFlatByte = 4000, pixelsOfFlatByte = 100;
    const double pixels = 1.0 * layout.width * layout.height;
    // With 1000 by 1000 pixels, a file of 5,000 bytes counts as flat, as 1,000,000 exceeds
    // 500,000, and costs 20 ms; one of 100,000 bytes costs 0.5 ms.
    return size * (pixels > pixelsOfFlatByte * size ? ofFlatByte : ofByte);
}

}  // namespace

// The fields are initialised in the order of their declaration: the stream needs stop_, and the
// layout needs the stream's header.
ImageDecoder::ImageDecoder(const PdfObject& image, const GrColorSpace* space, std::stop_token stop,
                           const graphics::Workload& work)
    : image_(image),
      stop_(std::move(stop)),
      work_(work),
      stream_(image.openStream(stop_)),
      layout_(ImageLayout::read(image, space, stream_->imageParameters())) {}

std::optional<Picture> ImageDecoder::colors(const PdfObject& colorKey) {
    if (!layout_) return std::nullopt;
    const auto key = ColorKey::read(colorKey, *layout_);
    // A colour key is compared with samples, so it rules out passing the file on undecoded.
    if (auto jpeg = key ? std::nullopt : plainJpeg()) return jpeg;
    return pixels(RowConverter::Wanted::colors, key);
}

std::optional<Picture> ImageDecoder::opacity() const {
    const auto* jpx = dynamic_cast<const JPXStream*>(stream_.get());
    if (!jpx || jpx->opacity().empty()) return std::nullopt;
    return Picture{Picture::gray, layout_->width, layout_->height, std::string(textOf(jpx->opacity()))};
}

bool ImageDecoder::hasSamples() {
    if (!layout_) return false;
    // This peeks at the data without taking them, so the reading that follows still starts at the
    // first row.
    const bool isEmpty = stream_->window().empty();
    work_.count(stream_->costOfStart());
    return !isEmpty;
}

std::optional<Picture> ImageDecoder::paintedBits() {
    if (!hasSamples()) return std::nullopt;
    // Without a Decode of [1 0] the zeros paint, so the bits are inverted to get ones there: 0x0F
    // becomes 0xF0.
    const bool onesPaint = image_.dictGet("Decode", "D").arrayElement(0).asNumber() == 1;
    return readBits(*stream_, *layout_, !onesPaint, stop_, work_);
}

std::optional<std::string> ImageDecoder::jpegFile() {
    const auto header = stream_->streamKind() == streamDCT ? stream_->imageParameters() : std::nullopt;
    if (!header || (header->components != 1 && header->components != 3)) return std::nullopt;
    // A chain of its own leaves this one ready to decode.
    return image_.openStream(stop_)->sourceStream()->readAll(mostPictureBytes);
}

std::optional<Picture> ImageDecoder::plainJpeg() {
    // The file's colours must need nothing from the PDF to be right: no special space, Decode or
    // transform. One whose pixels would exceed the limit goes through pixels(), which can thin it
    // out.
    if (!layout_->space->deviceEquivalent() || layout_->rowSize() * layout_->height > mostPictureBytes ||
        !colorMap().hasDefaultDecode() || namesColorTransform(image_)) {
        return std::nullopt;
    }
    auto file = jpegFile();
    if (file) work_.count(costOfJpeg(file->size(), *layout_));
    const auto info = file ? graphics::pictureInfo(*file) : std::nullopt;
    if (!info || !info->jpeg.isUsual || info->jpeg.bitsPerComponent != 8) return std::nullopt;
    return Picture{Picture::file, info->width, info->height, std::move(*file)};
}

std::optional<Picture> ImageDecoder::pixels(RowConverter::Wanted wanted, const std::optional<ColorKey>& key) {
    if (!hasSamples()) return std::nullopt;
    const GrImageColorMap map = colorMap();
    RowConverter converter(map, wanted, stop_);
    // Two-colour images stay packed if they are black and white in either order. A gray one with
    // Decode [1 0] shows as 255 and 0 and is read inverted; one of red and blue fits neither test
    // and goes on to readPixels(). A key needs a mask, which readBits() doesn't make.
    if (layout_->bits == 1 && map.componentCount() == 1 && !key) {
        if (showsBitsAs(converter, {0, 255})) return readBits(*stream_, *layout_, false, stop_, work_);
        if (showsBitsAs(converter, {255, 0})) return readBits(*stream_, *layout_, true, stop_, work_);
    }
    return readPixels(*stream_, *layout_, converter, key, stop_, work_);
}

}  // namespace folioport::pdfreader
