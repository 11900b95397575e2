#pragma once

#include <vector>

#include "graphics/drawing/geometry.h"
#include "graphics/metafiles/records/Record.h"

// The fields that records of both formats have.

namespace folioport::graphics::metafiles {

/// The bytes of a coordinate.
enum class Precision { bits16 = 2, bits32 = 4 };

double readCoordinate(Record& record, Precision precision);
Point readPoint(Record& record, Precision precision);
std::vector<Point> readPoints(Record& record, Precision precision, std::uint32_t count);
/// Left, top, right and bottom.
Box readRectangle(Record& record, Precision precision);

}  // namespace folioport::graphics::metafiles
