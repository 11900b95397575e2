/*
 * Writes the operators that build, paint and clip with paths, and follows the current point along.
 * mode_ guards the order: a subpath must be begun before lines and curves can continue it, and
 * paint() ends the path. Ellipses and arcs are worked out as Bézier curves first and then written
 * as a whole by appendCurves().
 */
#include <cmath>

#include "components/pdfwriter/page/CPdfPage.h"
#include "components/pdfwriter/page/operators/arcs.h"

namespace folioport::pdfwriter {

namespace {

constexpr double fullTurn = 360;

/// From one angle to another in the given direction, counter-clockwise being positive. Angles that differ by whole
/// turns give one turn.
double sweepBetween(double from, double to, bool clockwise) {
    // Equal angles give an empty arc, but 0 to 720 gives a full turn. From 350 to 10
    // counter-clockwise, fmod yields -340, and adding 360 makes it 20; clockwise it yields 340,
    // returned as -340.
    if (from == to) return 0;
    double sweep = std::fmod(clockwise ? from - to : to - from, fullTurn);
    if (sweep <= 0) sweep += fullTurn;
    return clockwise ? -sweep : sweep;
}

}  // namespace

void CPdfPage::MoveTo(PdfPoint point) {
    // Checked before directContent(), which may end an open text object: a refused number must
    // leave the content as it was.
    for (const double number : {point.x, point.y}) requireWritable(number);
    if (mode_ != GraphicsMode::path) directContent();
    content_.write({point.x, point.y}, "m");
    beginSubpath(point);
}

void CPdfPage::LineTo(PdfPoint point) { continuePath({point.x, point.y}, "l", point); }

void CPdfPage::CurveTo(PdfPoint first, PdfPoint second, PdfPoint end) {
    continuePath({first.x, first.y, second.x, second.y, end.x, end.y}, "c", end);
}

// "v" takes the current point as the first control point.
void CPdfPage::CurveTo2(PdfPoint second, PdfPoint end) { continuePath({second.x, second.y, end.x, end.y}, "v", end); }

// "y" takes the end as the second control point as well.
void CPdfPage::CurveTo3(PdfPoint first, PdfPoint end) { continuePath({first.x, first.y, end.x, end.y}, "y", end); }

void CPdfPage::ClosePath() { continuePath({}, "h", subpathStart_); }

void CPdfPage::AppendRectangle(PdfPoint corner, double width, double height) {
    requireMode({GraphicsMode::page, GraphicsMode::path});
    content_.write({corner.x, corner.y, width, height}, "re");
    beginSubpath(corner);
}

void CPdfPage::AppendEllipse(PdfPoint centre, double radiusX, double radiusY) {
    appendCurves(PdfEllipse{centre, radiusX, radiusY}.outline(), "m");
}

void CPdfPage::AppendArc(PdfPoint centre, double radius, double from, double to) {
    require(to > from && to - from < fullTurn, CPdfError::outOfRange);
    // The angles given here run clockwise from the top, those of arc() counter-clockwise from the
    // right. From 0 to 90 becomes a start at 90 with a sweep of -90, which leads from the top to
    // the right end.
    appendCurves(PdfEllipse{centre, radius, radius}.arc(fullTurn / 4 - from, from - to), "m");
}

void CPdfPage::AppendEllipseArc(PdfPoint centre, double radiusX, double radiusY, double from, double to,
                                bool clockwise) {
    for (const double angle : {from, to}) requireWritable(angle);
    appendCurves(PdfEllipse{centre, radiusX, radiusY}.arc(from, sweepBetween(from, to, clockwise)),
                 mode_ == GraphicsMode::path ? "l" : "m");
}

void CPdfPage::beginSubpath(PdfPoint start) {
    mode_ = GraphicsMode::path;
    position_ = subpathStart_ = start;
}

void CPdfPage::continuePath(std::initializer_list<double> operands, std::string_view operatorName, PdfPoint end) {
    requireMode({GraphicsMode::path});
    content_.write(operands, operatorName);
    position_ = end;
}

void CPdfPage::appendCurves(const PathCurves& path, std::string_view startOperator) {
    requireMode({GraphicsMode::page, GraphicsMode::path});
    // A later curve may hold a number that is refused. The start and the curves before it are then
    // taken back, and the mode hasn't changed yet.
    content_.allOrNothing([&] {
        content_.write({path.start.x, path.start.y}, startOperator);
        for (const auto& [first, second, end] : path.curves) {
            content_.write({first.x, first.y, second.x, second.y, end.x, end.y}, "c");
        }
    });
    beginSubpath(path.end());
}

void CPdfPage::paint(std::string_view operatorName) {
    // A clip also ends here, since the clipping operator takes effect with the painting operator
    // after it.
    requireMode({GraphicsMode::path, GraphicsMode::clip});
    content_.write(operatorName);
    mode_ = GraphicsMode::page;
}

void CPdfPage::clip(std::string_view operatorName) {
    requireMode({GraphicsMode::path});
    content_.write(operatorName);
    // Until paint() or directContent() ends the path, no further segment can be added.
    mode_ = GraphicsMode::clip;
}

}  // namespace folioport::pdfwriter
