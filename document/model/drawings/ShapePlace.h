#pragma once

#include "document/model/drawings/RtfShape.h"

namespace folioport::document {

/// Where a shape lies in its drawing, in points. It is flipped first, then turned about its centre.
struct ShapePlace {
    graphics::Box box;
    double rotation = 0;  // degrees, clockwise
    bool flipsHorizontally = false, flipsVertically = false;

    /// Of the shape or group that is the whole drawing.
    static ShapePlace ofWhole(const RtfShape& shape);
    /// Of a member of the group that has this place.
    ShapePlace ofMember(const RtfShapeGroup& group, const RtfShape& member) const;
};

}  // namespace folioport::document
