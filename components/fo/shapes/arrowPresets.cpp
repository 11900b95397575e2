#include "components/fo/shapes/presets.h"

namespace folioport::fo {
namespace {

/// The upper and lower edge of the shaft of an arrow that points sideways, and the length of a head.
struct ArrowMeasures {
    ArrowMeasures(const Sketch& box, double longestHead)
        : top(box.centreY - box.length("adj1", 0.5, box.height, box.height) / 2),
          bottom(box.height - top),
          head(box.length("adj2", 0.5, box.shorter, longestHead)),
          spare(head * (1 - top / box.centreY)) {}

    double top, bottom, head;
    double spare;  // from the tip back to where the head is as high as the shaft
};

void drawArrowFrom(Sketch& box, double tail, bool isNotched) {
    const auto [top, bottom, head, spare] = ArrowMeasures(box, box.width - tail);
    const double neck = box.width - head, notch = tail + (isNotched ? spare : 0);
    box.polygon({{tail, top},
                 {neck, top},
                 {neck, 0},
                 {box.width, box.centreY},
                 {neck, box.height},
                 {neck, bottom},
                 {tail, bottom},
                 {notch, box.centreY}});
    box.text(notch, top, box.width - spare, bottom);
}

void drawRightArrow(Sketch& box) { drawArrowFrom(box, 0, false); }
void drawNotchedArrow(Sketch& box) { drawArrowFrom(box, 0, true); }

void drawStripedArrow(Sketch& box) {
    const ArrowMeasures arrow(box, box.width);
    const double unit = box.shorter / 32;
    drawArrowFrom(box, 5 * unit, false);
    for (const double stripe : {unit, 2 * unit}) {
        const double left = 2 * (stripe - unit);
        box.polygon(
            {{left, arrow.top}, {left + stripe, arrow.top}, {left + stripe, arrow.bottom}, {left, arrow.bottom}});
    }
}

void drawDoubleArrow(Sketch& box) {
    const auto [top, bottom, head, spare] = ArrowMeasures(box, box.centreX);
    const double neck = box.width - head;
    box.polygon({{0, box.centreY},
                 {head, 0},
                 {head, top},
                 {neck, top},
                 {neck, 0},
                 {box.width, box.centreY},
                 {neck, box.height},
                 {neck, bottom},
                 {head, bottom},
                 {head, box.height}});
    box.textInside(spare, top);
}

void drawHomePlate(Sketch& box) {
    const double neck = box.width - box.length("adj", 0.5, box.shorter, box.width);
    box.polygon({{0, 0}, {neck, 0}, {box.width, box.centreY}, {neck, box.height}, {0, box.height}})
        .text(0, 0, (neck + box.width) / 2, box.height);
}

void drawChevron(Sketch& box) {
    const double notch = box.length("adj", 0.5, box.shorter, box.width), neck = box.width - notch;
    box.polygon(
           {{0, 0}, {neck, 0}, {box.width, box.centreY}, {neck, box.height}, {0, box.height}, {notch, box.centreY}})
        .textInside(neck > notch ? notch : 0, 0);
}

/// Of arrows whose parts are all shares of the shorter side: half the width of the head and of the shaft, and the
/// length of the head.
struct SlimArrow {
    explicit SlimArrow(const Sketch& box, double usual = 0.25)
        : wing(box.length("adj2", usual, box.shorter, box.shorter / 2)),
          shaft(box.length("adj1", usual, box.shorter, 2 * wing) / 2),
          head(box.length("adj3", usual, box.shorter, box.shorter)) {}

    double wing, shaft, head;
};

/// Arrows to both sides, or to all four, from a body with these half sides.
void drawArrowsFrom(Sketch& box, const SlimArrow& arrow, Sketch::Point body, bool isUpright) {
    const auto [wing, shaft, head] = arrow;
    const auto at = [&](Sketch::Point way, Sketch::Point half) {
        return Sketch::Point{box.centreX + way.x * half.x, box.centreY + way.y * half.y};
    };
    const bool isWider = std::min(body.x, body.y) > shaft;
    for (const Sketch::Point way : {Sketch::Point{-1, 0}, {0, -1}, {1, 0}, {0, 1}}) {
        if (isUpright || way.y == 0) {
            const Sketch::Point side{-way.y, way.x}, foot = at(way, body), tip = at(way, {box.centreX, box.centreY});
            const Sketch::Point neck = tip - way * head;
            if (isWider) box.lines({foot - side * shaft});
            box.lines({neck - side * shaft, neck - side * wing, tip, neck + side * wing, neck + side * shaft});
            if (isWider) box.lines({foot + side * shaft});
        }
        box.lines({at({way.x - way.y, way.y + way.x}, body)});
    }
    box.close();
}

void drawQuadArrow(Sketch& box) {
    const SlimArrow arrow(box, 0.225);
    drawArrowsFrom(box, arrow, {arrow.shaft, arrow.shaft}, true);
    box.textInside(arrow.head / 2, box.centreY - arrow.shaft);
}

template <bool isUpright>
void drawCalloutWithArrows(Sketch& box) {
    const SlimArrow arrow(box, isUpright ? 0.18515 : 0.25);
    const auto half = [&](double side) {
        return std::max(box.length("adj4", 0.48123, side, side - 2 * arrow.head) / 2, arrow.shaft);
    };
    const Sketch::Point body{half(box.width), isUpright ? half(box.height) : box.centreY};
    drawArrowsFrom(box, arrow, body, isUpright);
    box.textInside(box.centreX - body.x, box.centreY - body.y);
}

void drawLeftUpArrow(Sketch& box) {
    const auto [wing, shaft, head] = SlimArrow(box);
    const double x = box.width - wing, y = box.height - wing;
    box.polygon({{0, y},
                 {head, y - wing},
                 {head, y - shaft},
                 {x - shaft, y - shaft},
                 {x - shaft, head},
                 {x - wing, head},
                 {x, 0},
                 {box.width, head},
                 {x + shaft, head},
                 {x + shaft, y + shaft},
                 {head, y + shaft},
                 {head, box.height}});
    box.text(head / 2, y - shaft, x + shaft, y + shaft);
}

void drawLeftRightUpArrow(Sketch& box) {
    const auto [wing, shaft, head] = SlimArrow(box);
    const double x = box.centreX, y = box.height - wing, right = box.width - head;
    box.polygon({{0, y},
                 {head, y - wing},
                 {head, y - shaft},
                 {x - shaft, y - shaft},
                 {x - shaft, head},
                 {x - wing, head},
                 {x, 0},
                 {x + wing, head},
                 {x + shaft, head},
                 {x + shaft, y - shaft},
                 {right, y - shaft},
                 {right, y - wing},
                 {box.width, y},
                 {right, box.height},
                 {right, y + shaft},
                 {head, y + shaft},
                 {head, box.height}});
    box.text(head / 2, y - shaft, box.width - head / 2, y + shaft);
}

void drawBentUpArrow(Sketch& box) {
    const auto [wing, shaft, head] = SlimArrow(box);
    const double axis = box.width - wing, top = box.height - 2 * shaft;
    box.polygon({{0, top},
                 {axis - shaft, top},
                 {axis - shaft, head},
                 {axis - wing, head},
                 {axis, 0},
                 {box.width, head},
                 {axis + shaft, head},
                 {axis + shaft, box.height},
                 {0, box.height}});
    box.text(0, top, axis + shaft, box.height);
}

void drawBentArrow(Sketch& box) {
    const auto [wing, shaft, head] = SlimArrow(box);
    const double top = wing - shaft, bottom = wing + shaft, neck = box.width - head;
    const double outer = box.length("adj4", 0.4375, box.shorter, std::min(neck, box.height - top)),
                 inner = std::max(outer - 2 * shaft, 0.0);
    box.lines({{0, box.height}, {0, top + outer}}).arc({outer, outer}, 180, 90);
    box.lines(
        {{neck, top}, {neck, 0}, {box.width, wing}, {neck, 2 * wing}, {neck, bottom}, {2 * shaft + inner, bottom}});
    box.arc({inner, inner}, 270, -90).lines({{2 * shaft, box.height}}).close();
}

void drawUTurnArrow(Sketch& box) {
    const auto [wing, shaft, head] = SlimArrow(box);
    const double axis = box.width - wing, tip = box.length("adj5", 0.75, box.height, box.height), neck = tip - head,
                 thickness = 2 * shaft;
    const double outer = box.length("adj4", 0.4375, box.shorter, std::min((axis + shaft) / 2, neck)),
                 inner = std::max(outer - thickness, 0.0);
    box.lines({{0, box.height}, {0, outer}})
        .arc({outer, outer}, 180, 90)
        .lines({{axis + shaft - outer, 0}})
        .arc({outer, outer}, 270, 90);
    box.lines({{axis + shaft, neck},
               {box.width, neck},
               {axis, tip},
               {axis - wing, neck},
               {axis - shaft, neck},
               {axis - shaft, thickness + inner}});
    box.arc({inner, inner}, 0, -90)
        .lines({{thickness + inner, thickness}})
        .arc({inner, inner}, 270, -90)
        .lines({{thickness, box.height}})
        .close();
}

void drawArrowCallout(Sketch& box) {
    const auto [wing, shaft, head] = SlimArrow(box);
    const double neck = box.width - head, body = box.length("adj4", 0.64977, box.width, neck);
    box.polygon({{0, 0},
                 {body, 0},
                 {body, box.centreY - shaft},
                 {neck, box.centreY - shaft},
                 {neck, box.centreY - wing},
                 {box.width, box.centreY},
                 {neck, box.centreY + wing},
                 {neck, box.centreY + shaft},
                 {body, box.centreY + shaft},
                 {body, box.height},
                 {0, box.height}});
    box.text(0, 0, body, box.height);
}

/// Round from the upper right by the left to an arrow at the lower right.
void drawCurvedArrow(Sketch& box) {
    const double band = box.length("adj1", 0.25, box.shorter, box.height / 2);
    const double head = std::max(band, box.length("adj2", 0.5, box.shorter, box.height / 2));
    const double length = box.length("adj3", 0.25, box.shorter, box.width);
    const Sketch::Point radii{box.width, (box.height - (band + head) / 2) / 2};
    const double neck = box.width - length, share = length / box.width;
    const double drop = radii.y * std::sqrt(1 - share * share), low = radii.y + drop, axis = low + band / 2;
    const double turn = 180 - std::atan2(drop, -length) / graphics::radiansPerDegree;
    box.move({box.width, 0}).arc(radii, 270, -90).lines({{0, radii.y + band}}).arc(radii, 180, 90).close();
    box.figure()
        .move({0, radii.y})
        .arc(radii, 180, -turn)
        .lines({{neck, axis - head / 2},
                {box.width, box.height - head / 2},
                {neck, std::min(axis + head / 2, box.height)},
                {neck, low + band}})
        .arc(radii, 180 - turn, turn)
        .close();
}

/// Round the middle, with a head that reaches from "adj3" over the angle "adj2".
template <bool isClockwise>
void drawCircularArrow(Sketch& box) {
    const double wing = box.length("adj5", 0.125, box.shorter, box.shorter / 4);
    const double half = box.length("adj1", 0.125, box.shorter, 2 * wing) / 2;
    const double start = box.angle("adj4", 180), end = box.angle("adj3", isClockwise ? 340.96 : 19.04);
    const double tip = end + box.angle("adj2", isClockwise ? 19.04 : -19.04);
    const Sketch::Point centre{box.centreX, box.centreY};
    const auto wayTo = [](double angle) {
        return Sketch::Point{std::cos(angle * graphics::radiansPerDegree),
                             std::sin(angle * graphics::radiansPerDegree)};
    };
    const auto onBand = [&](double angle) {
        const Sketch::Point way = wayTo(angle);
        return centre + way * (1 / std::hypot(way.x / (box.centreX - wing), way.y / (box.centreY - wing)));
    };
    const Sketch::Point neck = onBand(end), side = wayTo(tip);
    const auto drawEdge = [&](double out, bool isBack) {
        const Sketch::Point last = neck + side * out - centre;
        const double angle = std::atan2(last.y, last.x) / graphics::radiansPerDegree;
        const double sweep = isClockwise ? clockwise(start, angle) : -clockwise(angle, start);
        box.arcIn(box.whole().grown(out - wing), isBack ? angle : start, isBack ? -sweep : sweep);
    };
    drawEdge(half, false);
    box.lines({neck + side * wing, onBand(tip), neck - side * wing});
    drawEdge(-half, true);
    box.close();
}

}  // namespace

std::span<const NamedPreset> arrowPresets() {
    static constexpr NamedPreset presets[] = {
        {"rightArrow", drawRightArrow},
        {"leftArrow", mirrored<drawRightArrow>},
        {"downArrow", transposed<drawRightArrow>},
        {"upArrow", transposed<mirrored<drawRightArrow>>},
        {"leftRightArrow", drawDoubleArrow},
        {"upDownArrow", transposed<drawDoubleArrow>},
        {"notchedRightArrow", drawNotchedArrow},
        {"stripedRightArrow", drawStripedArrow},
        {"homePlate", drawHomePlate},
        {"chevron", drawChevron},
        {"quadArrow", drawQuadArrow},
        {"leftUpArrow", drawLeftUpArrow},
        {"leftRightUpArrow", drawLeftRightUpArrow},
        {"bentUpArrow", drawBentUpArrow},
        {"bentArrow", drawBentArrow},
        {"uturnArrow", drawUTurnArrow},
        {"curvedRightArrow", drawCurvedArrow},
        {"curvedLeftArrow", mirrored<drawCurvedArrow>},
        {"curvedDownArrow", transposed<drawCurvedArrow>},
        {"curvedUpArrow", upsideDown<transposed<drawCurvedArrow>>},
        {"circularArrow", drawCircularArrow<true>},
        {"leftCircularArrow", drawCircularArrow<false>},
        {"rightArrowCallout", drawArrowCallout},
        {"leftArrowCallout", mirrored<drawArrowCallout>},
        {"downArrowCallout", transposed<drawArrowCallout>},
        {"upArrowCallout", transposed<mirrored<drawArrowCallout>>},
        {"leftRightArrowCallout", drawCalloutWithArrows<false>},
        {"upDownArrowCallout", transposed<drawCalloutWithArrows<false>>},
        {"quadArrowCallout", drawCalloutWithArrows<true>},
    };
    return presets;
}

}  // namespace folioport::fo
