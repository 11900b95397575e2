#pragma once

#include <optional>

#include "components/pdfwriter/pictures/ImageData.h"
#include "graphics/pictures/PictureInfo.h"

namespace folioport::pdfwriter {

/// A JPEG file as it is; nothing for one that breaks off, or whose coding viewers don't know.
std::optional<ImageData> jpegImage(std::string_view file, const graphics::PictureInfo& info);

/// Throws invalidJpegData for another file and for a header that is cut, unsupportedJpegFormat for colours of two, or
/// of more than four components.
graphics::PictureInfo checkedJpegHeader(std::string_view file);

}  // namespace folioport::pdfwriter
