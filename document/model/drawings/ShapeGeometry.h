#pragma once

#include <cstdint>
#include <optional>
#include <vector>

#include "graphics/drawing/Path.h"

namespace folioport::document {

/// One path of a shape. Where it crosses itself, the even-odd rule tells what is inside.
struct ShapeFigure {
    graphics::Path Path;
    bool Filled = true;
    bool Stroked = true;
};

/// What a shape looks like, in shares of its box: from (0, 0) to (1, 1).
struct ShapeGeometry {
    std::vector<ShapeFigure> Figures;
    std::optional<graphics::Box> TextArea;
};

/// Goes on along an ellipse on which the path has ended. The angles are degrees, clockwise from the right, of rays from
/// the centre.
void continueArc(graphics::Path& path, graphics::Point radii, double startAngle, double sweepAngle);
/// Goes on with a curve that has one control point.
void continueParabola(graphics::Path& path, graphics::Point control, graphics::Point end);

/// RTF and VML are given figures in whole numbers, in a square of this size.
inline constexpr std::int32_t figureSpace = 21600;
std::int32_t inFigureSpace(double share);

}  // namespace folioport::document
