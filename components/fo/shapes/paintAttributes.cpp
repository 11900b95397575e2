#include "components/fo/shapes/paintAttributes.h"

#include <ranges>

namespace folioport::fo {
namespace {

using document::Number;
using document::RtfShape;
using GradientStops = std::vector<document::ShapeGradientStop>;

constexpr std::int32_t whiteFill = 0xFFFFFF, blackLine = 0;

double shareOf(Number fraction, double usual) {
    return fraction.has_value() ? static_cast<double>(*fraction) / document::shapeFraction : usual;
}

/// The stops, laid onto the way from one position to another.
GradientStops laidBetween(GradientStops stops, double from, double to) {
    for (document::ShapeGradientStop& stop : stops) stop.Position = std::lerp(from, to, stop.Position);
    if (to < from) std::ranges::reverse(stops);
    return stops;
}

/// Word blends two colours, but not more, as light, and gently at both ends.
GradientStops blendedGently(const document::ShapeGradientStop& first, const document::ShapeGradientStop& last) {
    constexpr int steps = 16;
    constexpr double gamma = 2.2;
    GradientStops stops;
    for (int step = 0; step <= steps; ++step) {
        const double position = static_cast<double>(step) / steps, share = position * position * (3 - 2 * position);
        std::int32_t color = 0;
        for (const int shift : {0, 8, 16}) {
            const auto light = [&](std::int32_t whole) { return std::pow(whole >> shift & 0xFF, gamma); };
            color |= std::lround(std::pow(std::lerp(light(first.Color), light(last.Color), share), 1 / gamma)) << shift;
        }
        stops.push_back({position, color, std::lerp(first.Opacity, last.Opacity, share)});
    }
    return stops;
}

/// From the start of the gradient's axis, or from its centre.
GradientStops gradientStopsOf(const RtfShape& shape) {
    GradientStops stops = shape.GradientStops;
    if (stops.empty()) {
        stops = {
            {0, static_cast<std::int32_t>(shape.FillColor.value_or(whiteFill)), shareOf(shape.FillOpacity, 1)},
            {1, static_cast<std::int32_t>(shape.FillBackColor.value_or(whiteFill)), shareOf(shape.FillBackOpacity, 1)}};
    }
    if (stops.size() == 2 && stops[0].Position == 0 && stops[1].Position == 1)
        stops = blendedGently(stops[0], stops[1]);
    // The focus tells where on the axis the last colour stands, in percent from its end. Only the end, the middle and
    // the start are told apart. For the middle a negative focus exchanges the colours; round gradients and negative
    // angles always do.
    const std::int64_t focus = shape.FillFocus.value_or(0);
    const bool goesThereAndBack = std::abs(focus) > 25 && std::abs(focus) < 75;
    const bool isTurned = goesThereAndBack ? focus < 0 : std::abs(focus) >= 75;
    if (isTurned != (shape.hasRoundGradient() || shape.FillAngle.value_or(0) < 0)) stops = laidBetween(stops, 1, 0);
    if (!goesThereAndBack) return stops;
    GradientStops both = laidBetween(stops, 0, 0.5);
    std::ranges::copy(laidBetween(stops, 1, 0.5), std::back_inserter(both));
    return both;
}

std::string gradientStopsText(const RtfShape& shape) {
    std::string text;
    for (const auto& [position, color, opacity] : gradientStopsOf(shape))
        text.append(text.empty() ? "" : ", ") +=
            decimal(position) + ' ' + shapeColorText(color, whiteFill) + ' ' + decimal(opacity);
    return text;
}

/// "linear" with both ends, or "radial" with the centre and a point of the last circle.
std::string gradientText(const RtfShape& shape, const graphics::Box& box) {
    if (shape.hasRoundGradient()) {
        const double x = shareOf(shape.FillToLeft, 0), y = shareOf(shape.FillToTop, 0);
        return "radial " + pointText({x * box.width, y * box.height}) + ' ' +
               pointText({x < 0.5 ? box.width : 0, y < 0.5 ? box.height : 0});
    }
    const double angle = shareOf(shape.FillAngle, 0) * graphics::radiansPerDegree;
    const graphics::Point direction{-std::sin(angle), -std::cos(angle)};
    const graphics::Point half =
        direction * ((std::abs(direction.x) * box.width + std::abs(direction.y) * box.height) / 2);
    return "linear " + pointText(box.centre() - half) + ' ' + pointText(box.centre() + half);
}

std::string_view nameAt(std::initializer_list<std::string_view> names, Number code) {
    return code >= 0 && code < names.size() ? names.begin()[*code] : "";
}

}  // namespace

std::string shapeColorText(Number color, std::int32_t usual) {
    // A fourth byte makes the number a reference to a colour of the system.
    constexpr std::int64_t firstReference = 0x0800'0000;
    return colorText(document::RtfColor::fromBlueGreenRed(color >= 0 && color < firstReference ? *color : usual));
}

std::string opacityText(Number opacity) { return shareOf(opacity, 1) < 1 ? decimal(shareOf(opacity, 1)) : ""; }

double lineWidthOf(const RtfShape& shape) {
    constexpr double emuInPoint = 12'700, usual = 0.75;
    return shape.LineWidth >= 0 ? *shape.LineWidth / emuInPoint : usual;
}

Attributes addFill(Attributes attributes, const RtfShape& shape, const graphics::Box& box) {
    attributes.text("fill", shapeColorText(shape.FillColor, whiteFill));
    if (shape.hasGradient())
        return attributes.text("gradient", gradientText(shape, box)).text("stops", gradientStopsText(shape));
    return attributes.text("fill-opacity", opacityText(shape.FillOpacity));
}

Attributes addStroke(Attributes attributes, const RtfShape& shape) {
    return attributes.text("stroke", shapeColorText(shape.LineColor, blackLine))
        .text("stroke-opacity", opacityText(shape.LineOpacity))
        .points("stroke-width", lineWidthOf(shape))
        .text("cap", nameAt({"round", "square"}, shape.LineCap))
        .text("join", nameAt({"bevel", "miter"}, shape.LineJoin));
}

Attributes addDashes(Attributes attributes, const RtfShape& shape) {
    // Dashes and gaps in widths of the line, one digit each.
    const std::string_view pattern =
        nameAt({"", "31", "11", "3111", "311111", "13", "43", "83", "4313", "8313", "831313"}, shape.LineDashing);
    const double unit = std::max(lineWidthOf(shape), 1.0);
    const bool hasCaps = shape.LineCap == 0 || shape.LineCap == 1;  // which lengthen each dash by one width
    std::string dashes;
    for (std::size_t i = 0; i < pattern.size(); ++i) {
        const int widths = pattern[i] - '0' + (!hasCaps ? 0 : i % 2 == 0 ? -1 : 1);
        dashes.append(dashes.empty() ? "" : " ") += decimal(widths * unit);
    }
    return attributes.text("dashes", dashes);
}

Attributes addLineColorAsFill(Attributes attributes, const RtfShape& shape) {
    return attributes.text("fill", shapeColorText(shape.LineColor, blackLine))
        .text("fill-opacity", opacityText(shape.LineOpacity));
}

}  // namespace folioport::fo
