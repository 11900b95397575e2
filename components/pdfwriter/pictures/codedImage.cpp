/*
 * Describes a picture that is already coded for PDF, translating its coding into dictionary
 * entries and leaving the bytes as they are. The picture must have a coding, which is read without
 * a test.
 */
#include "components/pdfwriter/pictures/codedImage.h"

#include "interfaces/drawing/PdfCoding.h"

namespace folioport::pdfwriter {

ImageData codedImage(const Picture& picture, std::string bytes) {
    const PdfCoding& coding = *picture.coding;
    ImageData image(picture.width, picture.height, coding.bits, std::move(bytes));
    // A palette goes before the number of components. With neither, no ColorSpace is written.
    if (!coding.palette.empty()) {
        image.setPalette(coding.palette);
    } else if (coding.components > 0) {
        image.setColorSpace(colorSpaceWith(coding.components));
    }
    if (!coding.decode.empty()) image.dictionary.Add("Decode", CPdfArray(coding.decode.begin(), coding.decode.end()));
    image.dictionary.Add("Filter", Name{coding.filter});
    CPdfDict parameters;
    for (const auto& [key, value] : coding.parameters)
        parameters.Add(key, std::visit([](auto known) { return CPdfObject(known); }, value));
    if (!coding.parameters.empty()) image.dictionary.Add("DecodeParms", std::move(parameters));
    // The maximum keeps the later version that 16 bits per component may have asked for.
    if (coding.filter == "JBIG2Decode") image.version = std::max(image.version, Version::pdf14);
    if (coding.filter == "JPXDecode") image.version = Version::pdf15;
    return image;
}

}  // namespace folioport::pdfwriter
