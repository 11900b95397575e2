#pragma once

#include "components/layout/tree/reading/FoReading.h"

namespace folioport::layout {

/// An `x:drawing` or an `fo:external-graphic`; never null.
std::shared_ptr<const Drawing> readDrawing(FoReading& reading, pugi::xml_node node);

}  // namespace folioport::layout
