#include "components/fo/shapes/presets.h"

namespace folioport::fo {
namespace {

/// Where a speech bubble points to, from its centre, in shares of its sides.
Sketch::Point aimOf(const Sketch& box) { return {box.share("adj1", -0.20833), box.share("adj2", 0.625)}; }
Sketch::Point placeOf(const Sketch& box, Sketch::Point aim) {
    return {box.centreX + aim.x * box.width, box.centreY + aim.y * box.height};
}

/// The wedge leaves the side that faces its tip, in the half that is nearer to it.
void drawBubble(Sketch& box, double radius) {
    const Sketch::Point aim = aimOf(box), tip = placeOf(box, aim), radii{radius, radius};
    const bool isSteep = std::abs(aim.y) > std::abs(aim.x);
    const double left = box.width * (aim.x > 0 ? 7 : 2) / 12, right = left + box.width / 4;
    const double top = box.height * (aim.y > 0 ? 7 : 2) / 12, bottom = top + box.height / 4;
    box.move({0, radius}).arc(radii, 180, 90);
    if (isSteep && aim.y < 0) box.lines({{left, 0}, tip, {right, 0}});
    box.lines({{box.width - radius, 0}}).arc(radii, 270, 90);
    if (!isSteep && aim.x > 0) box.lines({{box.width, top}, tip, {box.width, bottom}});
    box.lines({{box.width, box.height - radius}}).arc(radii, 0, 90);
    if (isSteep && aim.y > 0) box.lines({{right, box.height}, tip, {left, box.height}});
    box.lines({{radius, box.height}}).arc(radii, 90, 90);
    if (!isSteep && aim.x < 0) box.lines({{0, bottom}, tip, {0, top}});
    box.close().textInside(radius * cornerDepth, radius * cornerDepth);
}

void drawSquareBubble(Sketch& box) { drawBubble(box, 0); }
void drawRoundBubble(Sketch& box) { drawBubble(box, box.length("adj3", 0.16667, box.shorter, box.shorter / 2)); }

void drawOvalBubble(Sketch& box) {
    constexpr double wedgeAngle = 22;
    const Sketch::Point aim = aimOf(box);
    graphics::Path bubble;  // in a square, around its centre
    bubble.moveTo(aim);
    bubble.arcTo({-0.5, -0.5, 1, 1}, std::atan2(aim.y, aim.x) / graphics::radiansPerDegree + wedgeAngle / 2,
                 360 - wedgeAngle);
    bubble.close();
    box.add(bubble, {box.width, 0, 0, box.height, box.centreX, box.centreY})
        .textInside(box.centreX * cornerDepth, box.centreY * cornerDepth);
}

/// Three puffs grow from the tip to the cloud.
void drawThoughtBubble(Sketch& box) {
    const Sketch::Point aim = aimOf(box), tip = placeOf(box, aim);
    const Sketch::Point edge = placeOf(box, aim * (0.5 / std::max(std::hypot(aim.x, aim.y), 0.5)));
    drawCloud(box);
    for (int puff = 0; puff < 3; ++puff) {
        const double radius = box.shorter * (puff + 1) / 36;
        const Sketch::Point centre = tip + (edge - tip) * (puff / 3.0);
        box.figure().ellipse({centre.x - radius, centre.y - radius, 2 * radius, 2 * radius});
    }
}

/// A box with a line of up to three legs to what it tells of, and an upright one where that begins. The handles give y,
/// then x, of each point.
template <int legs, bool hasBorder, bool hasAccent>
void drawLineCallout(Sketch& box) {
    constexpr Sketch::Point points[][4] = {
        {{-0.08333, 0.1875}, {-0.38333, 1.125}},
        {{-0.08333, 0.1875}, {-0.16667, 0.1875}, {-0.46667, 1.125}},
        {{-0.08333, 0.1875}, {-0.16667, 0.1875}, {-0.16667, 1}, {-0.08333, 1.12963}}};
    const auto place = [&](int handle, double usual) { return box.share("adj" + std::to_string(handle), usual); };
    drawRectangle(box.figure(hasBorder));
    box.stroke();
    for (int i = 0; i <= legs; ++i) {
        const Sketch::Point usual = points[legs - 1][i];
        box.lines({{place(2 * i + 2, usual.x) * box.width, place(2 * i + 1, usual.y) * box.height}});
    }
    const double accent = place(2, points[0][0].x) * box.width;
    if (hasAccent) box.move({accent, 0}).lines({{accent, box.height}});
}

}  // namespace

std::span<const NamedPreset> calloutPresets() {
    static constexpr NamedPreset presets[] = {
        {"wedgeRectCallout", drawSquareBubble},
        {"wedgeRoundRectCallout", drawRoundBubble},
        {"wedgeEllipseCallout", drawOvalBubble},
        {"cloudCallout", drawThoughtBubble},
        {"callout1", drawLineCallout<1, false, false>},
        {"callout2", drawLineCallout<2, false, false>},
        {"callout3", drawLineCallout<3, false, false>},
        {"accentCallout1", drawLineCallout<1, false, true>},
        {"accentCallout2", drawLineCallout<2, false, true>},
        {"accentCallout3", drawLineCallout<3, false, true>},
        {"borderCallout1", drawLineCallout<1, true, false>},
        {"borderCallout2", drawLineCallout<2, true, false>},
        {"borderCallout3", drawLineCallout<3, true, false>},
        {"accentBorderCallout1", drawLineCallout<1, true, true>},
        {"accentBorderCallout2", drawLineCallout<2, true, true>},
        {"accentBorderCallout3", drawLineCallout<3, true, true>},
    };
    return presets;
}

}  // namespace folioport::fo
