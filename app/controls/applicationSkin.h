#pragma once

#include "app/controls/Skin.h"

namespace folioport::controls {

/// The skin of the whole program. Item views take it with SetSkinData; widgets see it in their palette and style.
Skin& applicationSkin();

/// Switches everything to one of the sets of colours, counted from 0. The first call also gives the application its
/// style. A number that there isn't changes nothing.
void useSkin(int index);

}  // namespace folioport::controls
