#pragma once

#include "components/fo/Writing.h"
#include "document/model/drawings/ShapePlace.h"

namespace folioport::fo {

/// Writes one `x:shape`: its paths, its picture, its text.
void writeShape(Writing& writing, const document::RtfShape& shape, const document::ShapePlace& place);

}  // namespace folioport::fo
