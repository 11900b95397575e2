#pragma once

#include "graphics/fonts/findFont.h"

struct FT_FaceRec_;

namespace folioport::graphics {

/// What a face doesn't tell itself is taken from its other measures.
FontMetrics readMetrics(FT_FaceRec_* face);

}  // namespace folioport::graphics
