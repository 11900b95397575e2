#pragma once

#include "components/pdfwriter/pictures/ImageData.h"
#include "interfaces/drawing/Picture.h"

namespace folioport::pdfwriter {

/// Takes a `pdfImage`, but not its mask. Its dictionary is the same for any `bytes`.
ImageData codedImage(const Picture& picture, std::string bytes);

}  // namespace folioport::pdfwriter
