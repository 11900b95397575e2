#pragma once

#include "graphics/fonts/faces/Face.h"

namespace folioport::docxrenderer {

/// By the widths and outlines of its Latin letters; sans when it has none that tell.
graphics::FontKind kindOfFace(const graphics::Face& face);

}  // namespace folioport::docxrenderer
