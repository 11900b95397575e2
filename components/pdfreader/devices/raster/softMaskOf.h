#pragma once

#include "components/pdfreader/content/OutputDev.h"

namespace folioport::pdfreader {

/// The mask that a group's pixels make, which are RGB, with alpha where the rule goes by that. It lies at (0, 0).
graphics::SoftMask softMaskOf(const graphics::SBitmap& group, const SoftMaskRule& rule);

}  // namespace folioport::pdfreader
