#pragma once

#include <string_view>

#include "components/xps/geometry/Geometry.h"

namespace folioport::xps {

/// A geometry in the form "F1 M 0,0 h 10 A 5,5 0 0 1 0,0 Z", as far as it is sound.
Geometry readShortForm(std::string_view text);

}  // namespace folioport::xps
