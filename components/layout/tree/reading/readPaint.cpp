/*
 * Turns drawing attributes into a fill, a stroke and paths. The helpers take words off the front
 * of a view that they share by reference, so the order of the calls is the order of the words. A
 * number that can't be read counts as 0, and points come out in millimetres.
 */
#include "components/layout/tree/reading/readPaint.h"

#include "components/layout/tree/reading/values.h"

namespace folioport::layout {
namespace {

double takeNumber(std::string_view& words) { return decimalOf(takeWord(words)).value_or(0); }

graphics::Point takePoint(std::string_view& words) {
    return graphics::Point{takeNumber(words), takeNumber(words)} * graphics::millimetresPerPoint;
}

std::vector<GradientStop> gradientStopsOf(std::string_view list) {
    constexpr std::size_t mostStops = 256;
    std::vector<GradientStop> stops;
    while (!list.empty() && stops.size() < mostStops) {
        std::string_view words = takeEntry(list);
        // Positions never fall: after a stop at 0.5, one given at 0.2 is moved to 0.5.
        const double least = stops.empty() ? 0 : stops.back().position;
        stops.push_back({std::clamp(takeNumber(words), least, 1.0), colorOf(takeWord(words)).value_or(0),
                         alphaOf(takeWord(words))});
    }
    return stops;
}

std::optional<Gradient> gradientOf(pugi::xml_node node) {
    std::string_view words = valueOf(node, "gradient");
    const bool isRadial = takeWord(words) == "radial";
    const graphics::Point start = takePoint(words), end = takePoint(words);
    Gradient gradient{isRadial, true, true, start.x, start.y, 0, end.x, end.y, 0};
    // The first point is the centre and the second lies on the outer circle: offsets of 3 and 4
    // give a radius of 5.
    if (isRadial)
        gradient = {
            true, true, true, start.x, start.y, 0, start.x, start.y, std::hypot(end.x - start.x, end.y - start.y)};
    gradient.stops = gradientStopsOf(valueOf(node, "stops"));
    // Two equal points leave no direction and no radius, so the plain colour of the fill has to
    // do.
    if (gradient.stops.empty() || start == end) return std::nullopt;
    return gradient;
}

Paint::Stroke strokeOf(pugi::xml_node node, Color color) {
    constexpr Length widest = points(1584);
    constexpr std::size_t mostDashes = 16;
    constexpr double shortestDash = 0.1;
    Paint::Stroke stroke{color, alphaOf(valueOf(node, "stroke-opacity")),
                         std::clamp<Length>(lengthOf(node, "stroke-width"), 0, widest)};
    // A dash that is 0 or can't be read becomes the shortest one, so no dash has length 0.
    for (std::string_view words = valueOf(node, "dashes"); !words.empty() && stroke.dashes.size() < mostDashes;)
        stroke.dashes.push_back(std::max(takeNumber(words), shortestDash));
    stroke.cap = choiceOf(valueOf(node, "cap"), {"flat", "square", "round"}, stroke.cap);
    stroke.join = choiceOf(valueOf(node, "join"), {"miter", "bevel", "round"}, stroke.join);
    return stroke;
}

}  // namespace

Paint readPaint(pugi::xml_node node) {
    Paint paint;
    if (const auto color = colorOf(valueOf(node, "fill")))
        paint.fill = {*color, alphaOf(valueOf(node, "fill-opacity")), gradientOf(node)};
    if (const auto color = colorOf(valueOf(node, "stroke"))) paint.stroke = strokeOf(node, *color);
    return paint;
}

std::int32_t alphaOf(std::string_view opacity) {
    // 0.5 gives 127.5, which rounds to 128.
    return static_cast<std::int32_t>(std::lround(255 * std::clamp(decimalOf(opacity).value_or(1), 0.0, 1.0)));
}

graphics::Path pathOf(std::string_view words) {
    graphics::Path path;
    for (;;) {
        const std::string_view step = takeWord(words);
        if (step == "M") {
            path.moveTo(takePoint(words));
        } else if (step == "L") {
            path.lineTo(takePoint(words));
        } else if (step == "C") {
            // The first two points are named because the order in which arguments are evaluated
            // isn't fixed.
            const graphics::Point first = takePoint(words), second = takePoint(words);
            path.curveTo(first, second, takePoint(words));
        } else if (step == "Z") {
            path.close();
        } else {
            return path;
        }
    }
}

}  // namespace folioport::layout
