#pragma once

#include "components/fo/Attributes.h"
#include "document/model/drawings/RtfShape.h"

// The attributes that say how the paths of a shape are filled and stroked.

namespace folioport::fo {

inline std::string pointText(graphics::Point point) { return decimal(point.x) + ' ' + decimal(point.y); }
std::string shapeColorText(document::Number color, std::int32_t usual);
/// Empty for what is opaque.
std::string opacityText(document::Number opacity);
/// In points.
double lineWidthOf(const document::RtfShape& shape);

/// A gradient spans the box.
Attributes addFill(Attributes attributes, const document::RtfShape& shape, const graphics::Box& box);
Attributes addStroke(Attributes attributes, const document::RtfShape& shape);
Attributes addDashes(Attributes attributes, const document::RtfShape& shape);
Attributes addLineColorAsFill(Attributes attributes, const document::RtfShape& shape);

}  // namespace folioport::fo
