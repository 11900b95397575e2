#pragma once

#include "components/fo/Writing.h"
#include "components/fo/shapes/ShapePlace.h"

namespace folioport::fo {

/// Writes one `x:shape`: its paths, its picture, its text.
void writeShape(Writing& writing, const document::RtfShape& shape, const ShapePlace& place);

}  // namespace folioport::fo
