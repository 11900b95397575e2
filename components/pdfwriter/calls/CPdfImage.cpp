/*
 * Reads the colour space of an image back from its dictionary, and gives the image a mask: another
 * image, or a range of colours. Both setters check their conditions before the first change, so a
 * refused call leaves the dictionaries as they were.
 */
#include "components/pdfwriter/calls/CPdfImage.h"

#include "components/pdfwriter/file/choice.h"
#include "components/pdfwriter/pictures/ImageData.h"

namespace folioport::pdfwriter {

ColorSpace CPdfImage::GetColorSpace() const {
    const CPdfObject* space = item("ColorSpace");
    require(space && space->as<Name>(), CPdfError::invalidColorSpace);
    return static_cast<ColorSpace>(std::ranges::find(colorSpaceNames, space->as<Name>()->text) - colorSpaceNames);
}

void CPdfImage::SetMaskImage(CPdfImage& mask) {
    require(mask.GetBitsPerComponent() == 1, CPdfError::invalidBitsPerComponent);
    // ImageMask is asked for first because a mask already in use has lost its ColorSpace entry,
    // and GetColorSpace would throw. So one mask can serve several images.
    require(mask.item("ImageMask") || mask.GetColorSpace() == ColorSpace::gray, CPdfError::invalidColorSpace);
    require(&mask != this && !item("ImageMask") && !mask.item("Mask") && !mask.item("SMask"),
            CPdfError::invalidOperation);
    mask.change().Remove("ColorSpace");
    mask.change().Add("ImageMask", true);
    change().Add("Mask", mask.reference());
}

void CPdfImage::SetColorMask(const ColorRanges& ranges) {
    require(!item("ImageMask"), CPdfError::invalidOperation);
    require(GetBitsPerComponent() == 8, CPdfError::invalidBitsPerComponent);
    require(GetColorSpace() == ColorSpace::rgb, CPdfError::invalidColorSpace);
    for (const std::int32_t limit : ranges) require(within(limit, 0, UINT8_MAX), CPdfError::invalidParameter);
    change().Add("Mask", CPdfArray(ranges.begin(), ranges.end()));
}

}  // namespace folioport::pdfwriter
