#pragma once

#include "components/pdfreader/content/GrInterpreter.h"
#include "components/pdfreader/content/operators/Operands.h"

namespace folioport::pdfreader {

/// Builds, paints and clips with the paths of one run of a stream.
class PathOperators {
public:
    explicit PathOperators(GrInterpreter& interpreter) : interpreter_(interpreter) {}

    /// False for an operator of another kind.
    bool perform(std::uint32_t code, Operands& operands);

private:
    static constexpr std::size_t mostPoints = 8 << 20;  // a longer path breaks off

    bool hasCurrentPoint() const { return !path_.isEmpty(); }
    void addRectangle(Point corner, Point size);
    void paint(std::optional<FillRule> fill, bool stroke);
    void closeAndPaint(std::optional<FillRule> fill);
    void finishPath();

    GrInterpreter& interpreter_;
    GrPath path_;
    std::optional<FillRule> pendingClip_;
};

}  // namespace folioport::pdfreader
