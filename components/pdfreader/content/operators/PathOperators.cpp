/*
 * Carries out the operators that build a path, paint it or clip with it. Segments gather in path_
 * until a painting operator or "n" ends the path. "W" and "W*" only note their rule in
 * pendingClip_; finishPath applies it and leaves both members empty for the next path.
 */
#include "components/pdfreader/content/operators/PathOperators.h"

namespace folioport::pdfreader {

bool PathOperators::perform(std::uint32_t code, Operands& operands) {
    // The limit is tested before a segment is added, so a path of 8388607 points still takes a
    // whole curve and ends slightly above it. A path that has broken off can still be painted.
    const auto adds = [&](std::string_view kinds) { return path_.points().size() < mostPoints && operands.fit(kinds); };
    // Lines and curves need a point to start from and are skipped without one.
    const auto continues = [&](std::string_view kinds) { return hasCurrentPoint() && adds(kinds); };
    switch (code) {
        case "m"_op:
            if (adds("nn")) path_.moveTo(operands.point());
            break;
        case "l"_op:
            if (continues("nn")) path_.lineTo(operands.point());
            break;
        case "c"_op:
            if (continues("nnnnnn")) path_.curveTo(operands.point(0), operands.point(2), operands.point(4));
            break;
        case "v"_op:
            // The current point doubles as the first control point.
            if (continues("nnnn")) path_.curveTo(*path_.currentPoint(), operands.point(0), operands.point(2));
            break;
        case "y"_op:
            // The end doubles as the second control point: after a move to (0, 0), "1 2 3 0 y" has
            // the controls (1, 2) and (3, 0) and ends at (3, 0).
            if (continues("nnnn")) path_.curveTo(operands.point(0), operands.point(2), operands.point(2));
            break;
        case "re"_op:
            if (adds("nnnn")) addRectangle(operands.point(0), operands.point(2));
            break;
        case "h"_op: path_.close(); break;
        case "W"_op: pendingClip_ = FillRule::nonZero; break;
        case "W*"_op: pendingClip_ = FillRule::evenOdd; break;
        case "n"_op: finishPath(); break;
        case "S"_op: paint(std::nullopt, true); break;
        case "f"_op:
        case "F"_op: paint(FillRule::nonZero, false); break;
        case "f*"_op: paint(FillRule::evenOdd, false); break;
        case "B"_op: paint(FillRule::nonZero, true); break;
        case "B*"_op: paint(FillRule::evenOdd, true); break;
        case "s"_op: closeAndPaint(std::nullopt); break;
        case "b"_op: closeAndPaint(FillRule::nonZero); break;
        case "b*"_op: closeAndPaint(FillRule::evenOdd); break;
        default: return false;
    }
    return true;
}

// "10 20 30 40 re" runs through (10, 20), (40, 20), (40, 60) and (10, 60). A negative size is kept
// as it is; it can reverse the direction, which counts under the nonzero rule.
void PathOperators::addRectangle(Point corner, Point size) {
    path_.moveTo(corner);
    path_.lineTo({corner.x + size.x, corner.y});
    path_.lineTo(corner + size);
    path_.lineTo({corner.x, corner.y + size.y});
    path_.close();
}

void PathOperators::paint(std::optional<FillRule> fill, bool stroke) {
    const bool isMoreThanAMove = path_.steps().size() > 1;
    if (isMoreThanAMove) interpreter_.paintPath(path_, fill, stroke);
    finishPath();
}

void PathOperators::closeAndPaint(std::optional<FillRule> fill) {
    path_.close();
    paint(fill, true);
}

void PathOperators::finishPath() {
    // The clip follows the painting, so the path itself is still painted under the old one. With
    // an empty path the clip stays as it was, and the rule is dropped all the same.
    if (pendingClip_ && hasCurrentPoint()) interpreter_.state().clipTo(path_, *pendingClip_);
    pendingClip_.reset();
    path_.clear();
}

}  // namespace folioport::pdfreader
