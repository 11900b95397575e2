/*
 * Turns the text of a VML path into figures. The reader takes a command and then its values off
 * the front of the same view, by turns, and hands both to a pen that keeps the current point and
 * the figure being drawn. Values may be numbers or references, which the formulas resolve. A
 * figure is stored when "e" comes or the text ends.
 */
#include "document/docxreader/drawings/vml/vmlPath.h"

#include "document/docxreader/elements.h"
#include "document/model/drawings/RtfShape.h"

namespace folioport::document {
namespace {

using graphics::Point;

// Takes the next command off a path; its name has one letter or two.
std::string_view takeVmlCommand(std::string_view& text) {
    // The text must not be empty, and the callers' loop leaves a small letter in front. A name cut
    // short by the end, such as a last "n", comes out with one letter and matches no command.
    const std::size_t length = std::string_view("ahnqw").find(text.front()) == std::string_view::npos ? 1 : 2;
    const std::string_view command = text.substr(0, length);
    text.remove_prefix(command.size());
    return command;
}

// Takes the values up to the next command, as pairs. One that is left out beside a comma is 0.
std::vector<Point> takeVmlPoints(std::string_view& text, const VmlFormulas& formulas) {
    std::vector<double> values;
    bool isAwaited = true;
    while (!text.empty() && (text.front() < 'a' || text.front() > 'z')) {
        std::size_t length = 1;
        if (text.front() == ',') {
            // A comma adds a 0 just when no value came since the last one: "10,,20" gives 10, 0,
            // 20, and ",10" gives 0, 10.
            if (std::exchange(isAwaited, true)) values.push_back(0);
        } else if (text.front() > ' ') {
            // A value is one character of whatever kind and the digits and points after it, so
            // signs and references part values without a space: "10-5" is 10 and -5, "@1@2" two
            // references.
            length = std::min(text.find_first_not_of("0123456789.", 1), text.size());
            values.push_back(formulas.find(text.substr(0, length)));
            isAwaited = false;
        }
        text.remove_prefix(length);
    }
    // A missing last value is 0 too, so "10," becomes the point 10,0.
    if (values.size() % 2 != 0) values.push_back(0);
    std::vector<Point> points;
    for (std::size_t i = 0; i < values.size(); i += 2) points.push_back({values[i], values[i + 1]});
    return points;
}

// Holds one figure in progress; the relative commands and the arcs build on where its path stands.
class VmlPen {
public:
    void run(std::string_view command, std::span<const Point> points) {
        switch (textHash(command)) {
            case "m"_xml: return path().moveTo(points.empty() ? Point() : points[0]);
            case "t"_xml: return path().moveTo(here() + (points.empty() ? Point() : points[0]));
            case "l"_xml: return inGroups(points, 1, [&](const Point* at) { path().lineTo(at[0]); });
            case "r"_xml: return inGroups(points, 1, [&](const Point* at) { path().lineTo(here() + at[0]); });
            case "c"_xml: return inGroups(points, 3, [&](const Point* at) { path().curveTo(at[0], at[1], at[2]); });
            case "v"_xml:
                // All three points count from where the curve starts, while the next group counts
                // from its end.
                return inGroups(points, 3, [&](const Point* at) {
                    path().curveTo(here() + at[0], here() + at[1], here() + at[2]);
                });
            case "qb"_xml: return inGroups(points, 2, [&](const Point* at) { continueParabola(path(), at[0], at[1]); });
            case "qx"_xml: return addQuadrants(points, true);
            case "qy"_xml: return addQuadrants(points, false);
            case "at"_xml:
            case "ar"_xml:
            case "wa"_xml:
            case "wr"_xml:
                return inGroups(points, 4,
                                [&](const Point* at) { addArcInBox(at, command[0] == 'w', command[1] == 'r'); });
            case "ae"_xml:
            case "al"_xml: return inGroups(points, 3, [&](const Point* at) { addArcByAngles(at, command[1] == 'l'); });
            case "x"_xml: return path().close();
            // Applies to the whole figure up to "e", also to what was drawn before it.
            case "nf"_xml: figure_.Filled = false; return;
            case "ns"_xml: figure_.Stroked = false; return;
            case "e"_xml: return endFigure();
            default: return;
        }
    }

    std::vector<ShapeFigure> finish() {
        // Keeps a last figure that no "e" has closed.
        endFigure();
        return std::move(figures_);
    }

private:
    graphics::Path& path() { return figure_.Path; }
    Point here() { return path().currentPoint().value_or(Point()); }

    void endFigure() {
        if (!path().isEmpty()) figures_.push_back(std::move(figure_));
        // The reset gives the next figure its fill and line back; a figure without a path is
        // dropped together with its flags.
        figure_ = {};
    }

    static void inGroups(std::span<const Point> points, std::size_t size, const auto& draw) {
        // Points that don't fill a last group are ignored: seven points in threes draw two curves.
        for (std::size_t first = 0; first + size <= points.size(); first += size) draw(&points[first]);
    }

    // Quarters of ellipses that set out across and down in turn.
    void addQuadrants(std::span<const Point> ends, bool setsOutAcross) {
        constexpr double reach = 0.5523;
        for (const Point end : ends) {
            const Point start = here(), corner = setsOutAcross ? Point{end.x, start.y} : Point{start.x, end.y};
            // Both control points lie on the way to the corner. From 0,0 to 100,100, setting out
            // across, the corner is 100,0 and they are 55.23,0 and 100,44.77.
            path().curveTo(start + (corner - start) * reach, end + (corner - end) * reach, end);
            setsOutAcross = !setsOutAcross;
        }
    }

    // Two corners of the ellipse's box, and a point on the ray to each end.
    void addArcInBox(const Point* at, bool isClockwise, bool beginsFigure) {
        const auto box = graphics::Box::between(at[0], at[1]);
        const auto angleTo = [&](Point point) {
            return std::atan2(point.y - box.centre().y, point.x - box.centre().x) / graphics::radiansPerDegree;
        };
        double sweep = angleTo(at[3]) - angleTo(at[2]);
        // The difference of two angles may point the wrong way round. From 90 to -90 it is -180,
        // which stays for an anticlockwise arc and becomes 180 for a clockwise one. Equal angles
        // give a full turn.
        if (isClockwise && sweep <= 0) sweep += 360;
        if (!isClockwise && sweep >= 0) sweep -= 360;
        addArc(box, angleTo(at[2]), sweep, beginsFigure);
    }

    // The centre, the radii, and start and sweep anticlockwise.
    void addArcByAngles(const Point* at, bool beginsFigure) {
        // Angles are negated because a positive sweep runs clockwise in addArc.
        addArc(graphics::Box::between(at[0] - at[1], at[0] + at[1]), -at[2].x / shapeFraction, -at[2].y / shapeFraction,
               beginsFigure);
    }

    void addArc(const graphics::Box& box, double start, double sweep, bool beginsFigure) {
        if (box.isEmpty() || !box.isFinite()) return;
        if (!beginsFigure) return path().arcTo(box, start, sweep);
        // Drawn on a path of its own and then appended, the arc isn't joined to the current point.
        graphics::Path arc;
        arc.arcTo(box, start, sweep);
        path().append(arc);
    }

    ShapeFigure figure_;
    std::vector<ShapeFigure> figures_;
};

}  // namespace

std::vector<ShapeFigure> readVmlPath(std::string_view text, const VmlFormulas& formulas) {
    VmlPen pen;
    // Throws away values before the first command, so that the loop starts at a letter or at the
    // end.
    takeVmlPoints(text, formulas);
    while (!text.empty()) {
        const std::string_view command = takeVmlCommand(text);
        pen.run(command, takeVmlPoints(text, formulas));
    }
    return pen.finish();
}

}  // namespace folioport::document
