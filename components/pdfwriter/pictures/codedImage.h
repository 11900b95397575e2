#pragma once

#include "components/pdfwriter/pictures/ImageData.h"
#include "interfaces/drawing/Picture.h"

namespace folioport::pdfwriter {

/// Takes a `pdfImage`, but not its mask.
ImageData codedImage(const Picture& picture);

}  // namespace folioport::pdfwriter
