#pragma once

#include <stop_token>
#include <string_view>
#include <vector>

#include "graphics/pictures/tiff/TiffDirectory.h"
#include "interfaces/drawing/Picture.h"

namespace folioport::graphics {

/// Every picture of a TIFF file but thumbnails and masks; at least one. A ring of directories ends the list, and so
/// does a damaged one, which is listed: it fails when it is decoded.
std::vector<TiffDirectory> tiffPages(std::string_view bytes);

/// The pixels as they are stored, not turned upright; of one bit or gray where the file has no more. Throws Failure as
/// decodePicture() does. Any number of threads may decode pages of one file.
Picture decodeTiffPage(std::string_view bytes, const TiffDirectory& page, const std::stop_token& stop = {});

}  // namespace folioport::graphics
