#pragma once

#include "components/pdfreader/streams/Stream.h"

namespace folioport::pdfreader {

/// Makes three bytes of RGB of every four of CMYK, within one level of what the device's space gives.
void convertInks(Bytes inks, std::uint8_t* colors);

}  // namespace folioport::pdfreader
