/*
 * Reads coordinates of either width as doubles, each call moving the record's position past what
 * it took.
 */
#include "graphics/metafiles/records/fields.h"

namespace folioport::graphics::metafiles {

double readCoordinate(Record& record, Precision precision) {
    return precision == Precision::bits16 ? record.int16() : record.int32();
}

Point readPoint(Record& record, Precision precision) {
    // Braces guarantee that x is read before y.
    return {readCoordinate(record, precision), readCoordinate(record, precision)};
}

std::vector<Point> readPoints(Record& record, Precision precision, std::uint32_t count) {
    // Taken before the vector is allocated, so a false count throws instead of claiming memory.
    // The 64-bit product cannot wrap.
    Record coordinates(record.take(std::uint64_t{count} * 2 * static_cast<int>(precision)));
    std::vector<Point> points(count);
    for (Point& point : points) point = readPoint(coordinates, precision);
    return points;
}

Box readRectangle(Record& record, Precision precision) {
    const Point first = readPoint(record, precision);
    const Point size = readPoint(record, precision) - first;
    return {first.x, first.y, size.x, size.y};
}

}  // namespace folioport::graphics::metafiles
