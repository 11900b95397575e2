/*
 * Puts a JPEG file into a PDF image unchanged, once its header and its end show that this will do.
 * Otherwise the caller gets nothing and can decode the file instead.
 */
#include "components/pdfwriter/pictures/jpegImage.h"

#include "components/pdfwriter/file/CPdfError.h"

namespace folioport::pdfwriter {

namespace {

bool hasDeviceColors(const graphics::JpegCoding& coding) {
    return coding.components == 1 || coding.components == 3 || coding.components == 4;
}

bool breaksOff(std::string_view file, const graphics::JpegCoding& coding) {
    // The last end marker must follow the first scan, since an embedded thumbnail has an end
    // marker of its own: with a scan at 600 and the last marker at 400, the file is cut.
    const std::size_t endMarker = file.rfind("\xFF\xD9");
    return coding.firstScan == 0 || endMarker == std::string_view::npos || endMarker < coding.firstScan;
}

}  // namespace

std::optional<ImageData> jpegImage(std::string_view file, const graphics::PictureInfo& info) {
    const graphics::JpegCoding& coding = info.jpeg;
    // The colours must be checked before colorSpaceWith, which takes two components for CMYK.
    if (!coding.isUsual || !hasDeviceColors(coding) || breaksOff(file, coding)) return std::nullopt;
    ImageData image(info.width, info.height, coding.bitsPerComponent, std::string(file));
    image.setColorSpace(colorSpaceWith(coding.components));
    image.dictionary.Add("Filter", Name{"DCTDecode"});
    // Swaps the ends of the range for four inks, so that a stored 255 is read as 0 and a stored 0
    // as full ink.
    if (coding.components == 4 && coding.invertsInks) image.dictionary.Add("Decode", CPdfArray{1, 0, 1, 0, 1, 0, 1, 0});
    return image;
}

graphics::PictureInfo checkedJpegHeader(std::string_view file) {
    const auto info = graphics::pictureInfo(file);
    require(info && info->jpeg.firstScan > 0, CPdfError::invalidJpegData);
    require(hasDeviceColors(info->jpeg), CPdfError::unsupportedJpegFormat);
    return *info;
}

}  // namespace folioport::pdfwriter
