/*
 * Builds the dictionary of an image step by step beside its bytes, then hands both to the document
 * as one stream. The constructor sets what the images have in common; colours and filters are
 * added by the setters or directly by callers.
 */
#include "components/pdfwriter/pictures/ImageData.h"

#include "components/pdfwriter/file/choice.h"

namespace folioport::pdfwriter {

ImageData::ImageData(std::int32_t width, std::int32_t height, std::int32_t bitsPerComponent, std::string bytes)
    : dictionary{{"Type", Name{"XObject"}},
                 {"Subtype", Name{"Image"}},
                 {"Width", width},
                 {"Height", height},
                 {"BitsPerComponent", bitsPerComponent}},
      bytes(std::move(bytes)),
      version(bitsPerComponent == 16 ? Version::pdf15 : Version::pdf13) {
    require(width > 0 && height > 0, CPdfError::invalidImage);
}

void ImageData::setColorSpace(ColorSpace space) {
    dictionary.Add("ColorSpace",
                   chosenName(colorSpaceNames, static_cast<std::int32_t>(space), CPdfError::invalidColorSpace));
}

void ImageData::setPalette(std::string colors) {
    // PDF wants the highest index, not the count: 6 bytes are 2 colours and give 1. There must be
    // at least one colour, or the subtraction wraps round.
    const std::size_t count = colors.size() / 3;
    dictionary.Add("ColorSpace", CPdfArray{Name{"Indexed"}, Name{"DeviceRGB"}, count - 1, String{std::move(colors)}});
}

// Moves the dictionary out, so an image can be added once.
Reference ImageData::addTo(CPdfXref& objects) && {
    const Reference image = objects.addStream(std::move(dictionary), bytes, compression);
    objects.requireVersion(version);
    return image;
}

}  // namespace folioport::pdfwriter
