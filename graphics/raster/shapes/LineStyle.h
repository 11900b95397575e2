#pragma once

#include <memory>
#include <vector>

namespace folioport::graphics {

/// Both are numbered as in PDF.
enum SLineCap { CapButt, CapRound, CapProjecting };
enum SLineJoin { JoinMiter, JoinRound, JoinBevel };

/// What makes a stroke of a path. Lengths are in the path's coordinates.
struct LineStyle {
    double width = 0;         // 0 is a hairline of one pixel, unless there is a minimum
    double minimumWidth = 0;  // in pixels
    SLineCap cap = CapButt;
    SLineJoin join = JoinMiter;
    double miterLimit = 10;
    std::shared_ptr<const std::vector<double>> dashes;  // an even number of them, with a sum above 0; or none
    double dashPhase = 0;
    bool snap = false;  // the sides of upright strokes lie between pixels
};

}  // namespace folioport::graphics
