#pragma once

#include "components/xps/markup/units.h"
#include "graphics/drawing/Path.h"

namespace folioport::xps {

using graphics::FillRule;
using graphics::Path;

/// A piece of an ellipse, told by its end.
struct Arc {
    Point radii;
    double rotation = 0;  // degrees
    bool isLarge = false;
    bool isClockwise = false;
    Point end;
};

/// These two go on from the path's current point. Radii that can't span the way grow until they do.
void addArc(Path& path, const Arc& arc);
void addQuadratic(Path& path, Point control, Point end);

}  // namespace folioport::xps
