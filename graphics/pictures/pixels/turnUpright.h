#pragma once

#include "graphics/pictures/Orientation.h"
#include "interfaces/drawing/Picture.h"

namespace folioport::graphics {

/// A turned copy of a picture of any format but `file`, without its mask.
Picture turnUpright(const Picture& picture, Orientation orientation);

}  // namespace folioport::graphics
