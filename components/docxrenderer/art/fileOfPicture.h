#pragma once

#include <memory>

#include "interfaces/drawing/Picture.h"

namespace folioport::docxrenderer {

/// The picture as a JPEG or PNG file without a mask: itself where it is that, else a PNG file with the mask as alpha.
/// Null when it can't be read.
std::shared_ptr<const Picture> fileOfPicture(const std::shared_ptr<const Picture>& picture);

}  // namespace folioport::docxrenderer
