/*
 * Reads a shape into the area to fill and, for a PathGeometry, a separate line to stroke. The two
 * differ where a figure is not filled or some of its segments are not stroked. Text goes straight
 * to readShortForm, whose result has one path for both uses.
 */
#include "components/xps/geometry/Geometry.h"

#include "components/xps/geometry/readShortForm.h"
#include "components/xps/markup/Tokens.h"
#include "components/xps/markup/values.h"

namespace folioport::xps {
namespace {

// Continues the path from its current point, on which arcs and quadratic curves depend. Points
// that do not complete a curve are dropped: four points in a PolyBezierSegment give one curve, and
// the fourth is ignored. An unknown segment adds nothing.
void addSegment(Path& path, pugi::xml_node segment) {
    const std::string_view name = segment.name();
    Tokens tokens(valueOf(segment, "Points"));
    if (name == "PolyLineSegment") {
        while (const auto end = tokens.point()) path.lineTo(*end);
    } else if (name == "PolyQuadraticBezierSegment") {
        while (const auto control = tokens.point()) {
            if (const auto end = tokens.point()) addQuadratic(path, *control, *end);
        }
    } else if (name == "PolyBezierSegment") {
        while (const auto control1 = tokens.point()) {
            const auto control2 = tokens.point(), end = tokens.point();
            if (end) path.curveTo(*control1, *control2, *end);
        }
    } else if (name == "ArcSegment") {
        addArc(path, {pointOf(segment, "Size"), numberOf(segment, "RotationAngle"), flagOf(segment, "IsLargeArc"),
                      valueOf(segment, "SweepDirection") == "Clockwise", pointOf(segment, "Point")});
    }
}

Path areaOfFigure(pugi::xml_node figure) {
    Path area;
    area.moveTo(pointOf(figure, "StartPoint"));
    for (const pugi::xml_node segment : figure.children()) addSegment(area, segment);
    if (flagOf(figure, "IsClosed")) area.close();
    return area;
}

bool isUnstroked(pugi::xml_node segment) { return !flagOf(segment, "IsStroked", true); }

/// For a figure with gaps in its stroke.
Path lineOfFigure(pugi::xml_node figure) {
    const Point start = pointOf(figure, "StartPoint");
    Path line;
    line.moveTo(start);
    for (const pugi::xml_node segment : figure.children()) {
        if (isUnstroked(segment)) {
            Path gap;
            // The unstroked segment is built aside just to learn where it ends, and the line goes
            // on from there.
            gap.moveTo(*line.currentPoint());
            addSegment(gap, segment);
            line.moveTo(*gap.currentPoint());
        } else {
            addSegment(line, segment);
        }
    }
    // close() would lead back to the latest move, which may be the end of a gap, and not to the
    // figure's start.
    if (flagOf(figure, "IsClosed")) line.lineTo(start);
    return line;
}

Geometry readPathGeometry(const Element& element) {
    const Matrix transform = readTransform(element.property("Transform"));
    Path area;
    // Only the area is taken, so a fill rule inside the Figures text has no effect; the FillRule
    // attribute decides.
    area.append(readShortForm(valueOf(element.node, "Figures")).area, transform);
    Path line = area;
    for (const pugi::xml_node figure : element.node.children("PathFigure")) {
        const Path whole = areaOfFigure(figure);
        // An unfilled figure still goes into the line below.
        if (flagOf(figure, "IsFilled", true)) area.append(whole, transform);
        line.append(figure.find_child(isUnstroked) ? lineOfFigure(figure) : whole, transform);
    }
    const FillRule rule = valueOf(element.node, "FillRule") == "NonZero" ? FillRule::nonZero : FillRule::evenOdd;
    return {std::move(area), rule, std::move(line)};
}

}  // namespace

Geometry Geometry::read(const Property& property) {
    return property.element.node ? readPathGeometry(property.element) : readShortForm(property.text);
}

}  // namespace folioport::xps
