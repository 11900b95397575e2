/*
 * Turns an image of a page into a picture on demand, together with its mask. The cache is asked
 * first; otherwise stencils are decoded to bits and other images to colors, or kept coded for a
 * new PDF. A mask comes from a soft mask, from opacity in the data, from a separate stencil or
 * from a color key, and is dropped if it hides nothing. A stop request ends in an exception,
 * before an unfinished result can reach the cache.
 */
#include "components/pdfreader/images/GrImage.h"

#include "components/pdfreader/colors/ColorCache.h"
#include "components/pdfreader/content/GrResources.h"
#include "components/pdfreader/images/ImageCache.h"
#include "components/pdfreader/images/ImageDecoder.h"
#include "components/pdfreader/objects/PdfDict.h"
#include "interfaces/drawing/PdfCoding.h"
#include "platform/object/Failure.h"

namespace folioport::pdfreader {
namespace {

/// The space that an image names, or null. One that an inline image spells out is met only once, so no cache gets it.
std::shared_ptr<const GrColorSpace> spaceOfImage(const PdfObject& image, bool isInline, const GrResources& resources,
                                                 ColorCache& colors) {
    const PdfObject& given = image.dictGet("ColorSpace", "CS");
    if (isInline && given.isArray()) return GrColorSpace::create(given);
    return unowned(colors.space(resources.findColorSpace(given)));
}

// True if the bit of every pixel is set. Masks in other formats aren't examined and count as
// hiding something.
bool hidesNothing(const Picture& mask) {
    if (mask.format != Picture::bilevel) return false;
    const std::size_t rowSize = mask.rowSize();
    // The unused low bits of a row's last byte may have any value. For 10 pixels in 2 bytes this
    // is 0x3F, and setting those bits before the comparison makes them irrelevant.
    const auto padding = static_cast<std::uint8_t>((1 << (8 * rowSize - mask.width)) - 1);
    for (Bytes rest = bytesOf(mask.bytes); !rest.empty(); rest = rest.subspan(rowSize)) {
        const bool isSet = std::ranges::all_of(rest.first(rowSize - 1), [](std::uint8_t bits) { return bits == 0xFF; });
        if (!isSet || (rest[rowSize - 1] | padding) != 0xFF) return false;
    }
    return true;
}

}  // namespace

// The size is checked first, so that larger stencils aren't decoded just for this. It asks the
// decoder directly, since `decodeStencil` changes the format and `hidesNothing` accepts only
// `bilevel`.
bool GrImage::isPaintedPixel() const {
    if (!isStencil() || stream_.dictGet("Width", "W").asInt() != 1 || stream_.dictGet("Height", "H").asInt() != 1)
        return false;
    const auto pixel = ImageDecoder(stream_, nullptr, stop_, work_).paintedBits();
    return pixel && hidesNothing(*pixel);
}

std::shared_ptr<const Picture> GrImage::picture(ImageCache::Use use) const {
    const bool comesAgain = origin_ != Origin::passingInline;
    // A hit may hold a null picture: failed decoding is kept as well, so it isn't tried again
    // while the cache has the entry.
    if (const auto* known = comesAgain ? images_.find(stream_, use) : nullptr) return *known;
    std::optional<Picture> decoded = isStencil() ? decodeStencil() : readColors(use);
    // Must come before `keep`, or a picture cut short by the stop would be found again later.
    if (stop_.stop_requested()) throw Cancelled();
    auto picture = decoded ? std::make_shared<const Picture>(std::move(*decoded)) : nullptr;
    if (comesAgain) images_.keep(stream_, picture, use);
    return picture;
}

std::optional<std::string> GrImage::jpegFile() const {
    auto file = ImageDecoder(stream_, nullptr, stop_, work_).jpegFile();
    if (stop_.stop_requested()) throw Cancelled();
    return file;
}

std::optional<Picture> GrImage::decodeStencil() const {
    auto stencil = ImageDecoder(stream_, nullptr, stop_, work_).paintedBits();
    if (stencil) stencil->format = Picture::stencil;
    return stencil;
}

std::optional<Picture> GrImage::readColors(ImageCache::Use use) const {
    // A soft mask, or opacity in the data, takes precedence over "Mask", which then isn't used as
    // a color key either.
    const PdfObject& colorKey = hasSoftMask() ? PdfObject::null() : stream_.dictGet("Mask");
    const auto space = spaceOfImage(stream_, isInline(), resources_, colors_);
    ImageDecoder decoder(stream_, space.get(), stop_, work_);
    // A color key has to be compared with decoded samples, so such an image can't stay coded.
    const bool mayStayCoded = use == ImageCache::Use::newPdf && !isInline() && !colorKey.isArray();
    auto picture = mayStayCoded ? decoder.coded() : std::nullopt;
    const bool isCoded = picture.has_value();
    if (!isCoded) picture = decoder.colors(colorKey);
    if (!picture) return std::nullopt;
    // The decoder is passed on after it has read the colors, because opacity in the data comes
    // from it too. Without a mask from here, one that the picture already has stays.
    if (auto mask = readMask(decoder, isCoded)) picture->mask = std::make_shared<const Picture>(std::move(*mask));
    if (picture->mask && hidesNothing(*picture->mask)) picture->mask.reset();
    return picture;
}

// The order is the precedence: a soft mask, then opacity in the data, then the explicit mask.
// `mayStayCoded` matters only to the first.
std::optional<Picture> GrImage::readMask(const ImageDecoder& decodedColors, bool mayStayCoded) const {
    const PdfObject& softMask = stream_.dictGet("SMask");
    return softMask.isStream()  ? readSoftMask(softMask, mayStayCoded)
           : hasOpacityInData() ? decodedColors.opacity()
                                : decodeExplicitMask(stream_.dictGet("Mask"));
}

// A mask without a color space is read as gray, and one with several components is ignored. It may
// stay coded only if the image itself did, its space adds no conversion and its samples have more
// than one bit; otherwise it is decoded to grays.
std::optional<Picture> GrImage::readSoftMask(const PdfObject& mask, bool mayStayCoded) const {
    const auto space = spaceOfImage(mask, false, resources_, colors_);
    if (space && space->componentCount() != 1) return std::nullopt;
    ImageDecoder decoder(mask, space ? space.get() : &GrColorSpace::deviceGray(), stop_, work_);
    if (mayStayCoded && (!space || space->deviceEquivalent())) {
        if (auto coded = decoder.coded(); coded && coded->coding->bits > 1) return coded;
    }
    return decoder.grays();
}

std::optional<Picture> GrImage::decodeExplicitMask(const PdfObject& mask) const {
    if (!mask.dictGet("ImageMask", "IM").asBool()) return std::nullopt;
    return ImageDecoder(mask, nullptr, stop_, work_).paintedBits();
}

// With a filter, the size of the image doesn't tell the length of its data. An empty array of
// filters counts as none. An image of 10 by 4 pixels with three components of 8 bits takes 30
// bytes a row, 120 in all.
std::optional<std::size_t> unfilteredImageLength(const PdfDict& dictionary, const GrResources& resources,
                                                 ColorCache& colors) {
    const PdfObject image(dictionary);
    const PdfObject& filter = image.dictGet("Filter", "F");
    if (filter.isName() || filter.arrayLength() > 0) return std::nullopt;
    const auto space = spaceOfImage(image, true, resources, colors);
    const auto layout = ImageLayout::read(image, space.get(), std::nullopt);
    return layout ? std::optional(layout->rowSize() * layout->height) : std::nullopt;
}

}  // namespace folioport::pdfreader
