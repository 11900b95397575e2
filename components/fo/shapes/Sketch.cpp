#include "components/fo/shapes/Sketch.h"

namespace folioport::fo {
namespace {

constexpr double wholeHandle = 100'000, handlePerDegree = 60'000;

}  // namespace

Sketch::Sketch(double boxWidth, double boxHeight, const Handles& handles)
    : width(boxWidth),
      height(boxHeight),
      shorter(std::min(width, height)),
      centreX(width / 2),
      centreY(height / 2),
      handles_(handles),
      outline_{{}, {0, 0, width, height}} {}

double Sketch::share(const std::string& name, double usual) const {
    const auto found = handles_.find(name);
    return found == handles_.end() ? usual : found->second / wholeHandle;
}

double Sketch::length(const std::string& name, double usual, double whole, double most) const {
    return std::max(std::min(share(name, usual) * whole, most), 0.0);
}

double Sketch::angle(const std::string& name, double usual) const {
    return handles_.contains(name) ? handles_.at(name) / handlePerDegree : usual;
}

graphics::Path& Sketch::path() {
    if (outline_.figures.empty()) outline_.figures.emplace_back();
    return outline_.figures.back().Path;
}

Sketch& Sketch::move(Point point) {
    path().moveTo(point);
    return *this;
}

Sketch& Sketch::lines(std::initializer_list<Point> points) {
    for (const Point point : points) {
        if (path().isEmpty()) {
            path().moveTo(point);
        } else {
            path().lineTo(point);
        }
    }
    return *this;
}

Sketch& Sketch::curve(Point control1, Point control2, Point end) {
    path().curveTo(control1, control2, end);
    return *this;
}

Sketch& Sketch::curve(Point control, Point end) {
    document::continueParabola(path(), control, end);
    return *this;
}

Sketch& Sketch::arc(Point radii, double startAngle, double sweepAngle) {
    document::continueArc(path(), radii, startAngle, sweepAngle);
    return *this;
}

Sketch& Sketch::arcIn(const graphics::Box& box, double startAngle, double sweepAngle) {
    path().arcTo(box, startAngle, sweepAngle);
    return *this;
}

Sketch& Sketch::close() {
    path().close();
    return *this;
}

Sketch& Sketch::polygon(std::initializer_list<Point> corners) {
    move(*corners.begin());
    for (const Point corner : std::span(corners).subspan(1)) path().lineTo(corner);
    return close();
}

Sketch& Sketch::ellipse(const graphics::Box& box) {
    return move({box.x, box.centre().y}).arc({box.width / 2, box.height / 2}, 180, 360).close();
}

Sketch& Sketch::add(const graphics::Path& other, const graphics::Matrix& matrix) {
    path().append(other, matrix);
    return *this;
}

Sketch& Sketch::figure(bool isStroked) {
    outline_.figures.push_back({.Stroked = isStroked});
    return *this;
}

Sketch& Sketch::stroke() {
    outline_.figures.push_back({.Filled = false});
    return *this;
}

Sketch& Sketch::text(double left, double top, double right, double bottom) {
    outline_.textArea = graphics::Box::between({left, top}, {right, bottom});
    return *this;
}

void Sketch::mirrored(Preset preset) { include(preset, {width, height, handles_}, {-1, 0, 0, 1, width, 0}); }
void Sketch::upsideDown(Preset preset) { include(preset, {width, height, handles_}, {1, 0, 0, -1, 0, height}); }
void Sketch::transposed(Preset preset) { include(preset, {height, width, handles_}, {0, 1, 1, 0, 0, 0}); }

void Sketch::include(Preset preset, Sketch other, const graphics::Matrix& matrix) {
    preset(other);
    outline_ = other.take();
    outline_.textArea = matrix.around(outline_.textArea);
    for (document::ShapeFigure& figure : outline_.figures)
        for (Point& point : figure.Path.movablePoints()) point = matrix(point);
}

}  // namespace folioport::fo
