#pragma once

#include <map>
#include <string>

#include "components/fo/shapes/Outline.h"

namespace folioport::fo {

/// What a preset is drawn on: a box of a size, in points, and the places of the shape's handles.
class Sketch {
public:
    using Point = graphics::Point;
    using Handles = std::map<std::string, double>;
    using Preset = void (*)(Sketch&);

    Sketch(double boxWidth, double boxHeight, const Handles& handles);

    const double width, height;
    const double shorter;  // most handles are shares of this side
    const double centreX, centreY;
    graphics::Box whole() const { return {0, 0, width, height}; }

    /// A handle as a share: 50,000 is a half.
    double share(const std::string& name, double usual) const;
    /// A handle as a length: its share of `whole`, from 0 to `most`.
    double length(const std::string& name, double usual, double whole, double most) const;
    /// A handle in degrees.
    double angle(const std::string& name, double usual) const;

    /// These go on with the figure. The first line of one only moves to its point.
    Sketch& move(Point point);
    Sketch& lines(std::initializer_list<Point> points);
    Sketch& curve(Point control1, Point control2, Point end);
    Sketch& curve(Point control, Point end);
    Sketch& arc(Point radii, double startAngle, double sweepAngle);
    /// A line to the arc's start, and the arc of the ellipse in the box.
    Sketch& arcIn(const graphics::Box& box, double startAngle, double sweepAngle);
    Sketch& close();
    Sketch& polygon(std::initializer_list<Point> corners);
    Sketch& ellipse(const graphics::Box& box);
    Sketch& add(const graphics::Path& other, const graphics::Matrix& matrix = {});
    /// These begin a figure in front of the others: one that is filled, and one that is only a line.
    Sketch& figure(bool isStroked = true);
    Sketch& stroke();
    Sketch& text(double left, double top, double right, double bottom);
    Sketch& textInside(double across, double down) { return text(across, down, width - across, height - down); }

    /// Draws another preset from right to left, from the bottom up, or with width and height exchanged.
    void mirrored(Preset preset);
    void upsideDown(Preset preset);
    void transposed(Preset preset);

    Outline take() { return std::move(outline_); }

private:
    graphics::Path& path();
    void include(Preset preset, Sketch other, const graphics::Matrix& matrix);

    const Handles& handles_;
    Outline outline_;
};

}  // namespace folioport::fo
