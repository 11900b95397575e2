#pragma once

#include <optional>

#include "components/xps/geometry/segments.h"
#include "components/xps/markup/Element.h"

namespace folioport::xps {

/// The shape of a Path, or a clip.
struct Geometry {
    Path area;
    FillRule rule = FillRule::evenOdd;
    std::optional<Path> ownLine;  // where other pieces may be stroked than filled

    /// From the short form or a PathGeometry, whose transform is applied to the points.
    static Geometry read(const Property& property);

    const Path& line() const { return ownLine ? *ownLine : area; }
};

}  // namespace folioport::xps
