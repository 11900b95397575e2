/*
 * Writes the operators that build a path, but none that paints it. writePath() lets the path visit
 * a PathOperators, which transforms each point before it is written; writeArea() shortens upright
 * rectangles to a single "re".
 */
#include "components/pdfwriter/drawing/writePath.h"

namespace folioport::pdfwriter {

using graphics::Matrix;
using graphics::Point;

namespace {

struct PathOperators {
    void moveTo(Point point) { add(point).write("m"); }
    void lineTo(Point point) { add(point).write("l"); }
    void curveTo(Point first, Point second, Point end) {
        add(first);
        add(second);
        add(end).write("c");
    }
    void close() { content.write("h"); }

    ContentStream& add(Point point) {
        const Point placed = matrix(point);
        return content.coordinate(placed.x).coordinate(placed.y);
    }

    ContentStream& content;
    const Matrix& matrix;
};

}  // namespace

void writePath(ContentStream& content, const graphics::Path& path, const Matrix& matrix) {
    path.visit(PathOperators{content, matrix});
}

void writeArea(ContentStream& content, const graphics::Path& path, const Matrix& matrix) {
    const auto rectangle = matrix.b == 0 && matrix.c == 0 ? path.asRectangle() : std::nullopt;
    if (!rectangle) return writePath(content, path, matrix);
    // The edges are rounded, not the size, so that neighbours still touch.
    const graphics::Box box = matrix.around(*rectangle);
    // With a left edge of 10.004 and a width of 5.004, the right edge is 15.008. The written width
    // of 5.01 ends at 15.01, just where a neighbour that starts at 15.008 begins.
    const double left = asWritten(box.x), bottom = asWritten(box.y);
    content.coordinate(left).coordinate(bottom);
    content.coordinate(box.right() - left).coordinate(box.bottom() - bottom).write("re");
}

}  // namespace folioport::pdfwriter
