#pragma once

#include "interfaces/IKwRarePictures.h"
#include "platform/object/Ref.h"

namespace folioport::graphics {

/// Throws Failure when the component is missing.
Ref<IKwRarePictures> rarePictures();

}  // namespace folioport::graphics
