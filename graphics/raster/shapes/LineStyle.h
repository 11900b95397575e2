#pragma once

#include <memory>
#include <span>
#include <vector>

namespace folioport::graphics {

/// Both are numbered as in PDF.
enum SLineCap { CapButt, CapRound, CapProjecting };
enum SLineJoin { JoinMiter, JoinRound, JoinBevel };

/// In pixels: on a page no stroke is thinner, so that none vanishes.
inline constexpr double thinnestStroke = 0.2;

/// What makes a stroke of a path. Lengths are in the path's coordinates.
struct LineStyle {
    double width = 0;         // 0 is a hairline of one pixel, unless there is a minimum
    double minimumWidth = 0;  // in pixels
    SLineCap cap = CapButt;
    SLineJoin join = JoinMiter;
    double miterLimit = 10;
    /// Where each dash and each gap ends, in turn; the last number is above 0. None for a solid line.
    std::shared_ptr<const std::vector<double>> dashEnds;
    double dashPhase = 0;
    bool snap = false;  // the sides of upright strokes lie between pixels

    /// Negative lengths count as 0, and lengths that sum to 0 make a solid line.
    void setDashes(std::span<const double> lengths, double phase);
    bool isHairline() const { return width == 0 && minimumWidth == 0; }
};

}  // namespace folioport::graphics
