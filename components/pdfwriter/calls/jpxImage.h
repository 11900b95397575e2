#pragma once

#include "components/pdfwriter/pictures/ImageData.h"

namespace folioport::pdfwriter {

/// A JP2 file or a bare JPEG 2000 code stream, as it is. Throws invalidImage for a damaged one, invalidName for one
/// whose colours are unknown.
ImageData jpxImage(std::string file, std::int32_t softMaskInData);

}  // namespace folioport::pdfwriter
