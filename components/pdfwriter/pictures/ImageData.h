#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "components/pdfwriter/file/CPdfXref.h"
#include "components/pdfwriter/page/CPdfGState.h"

namespace folioport::pdfwriter {

/// An image as the file will hold it, before a document has it.
struct ImageData {
    ImageData(std::int32_t width, std::int32_t height, std::int32_t bitsPerComponent, std::string bytes);

    void setColorSpace(ColorSpace space);
    /// Red, green and blue of each colour.
    void setPalette(std::string colors);
    Reference addTo(CPdfXref& objects) &&;

    CPdfDict dictionary;
    std::string bytes;
    Compression compression = Compression::none;
    Version version = Version::pdf13;  // the first that knows such an image
};

/// By ColorSpace.
inline constexpr std::string_view colorSpaceNames[] = {"DeviceGray", "DeviceRGB", "DeviceCMYK"};

/// Of 1, 3 or 4 components.
inline ColorSpace colorSpaceWith(std::int32_t components) {
    return components == 1 ? ColorSpace::gray : components == 3 ? ColorSpace::rgb : ColorSpace::cmyk;
}

}  // namespace folioport::pdfwriter
