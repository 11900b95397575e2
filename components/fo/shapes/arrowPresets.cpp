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

void drawQuadArrow(Sketch& box) {
    const auto [wing, shaft, head] = SlimArrow(box, 0.225);
    for (const Sketch::Point way : {Sketch::Point{-1, 0}, {0, -1}, {1, 0}, {0, 1}}) {
        const Sketch::Point centre{box.centreX, box.centreY}, side{-way.y, way.x};
        const Sketch::Point tip = centre + Sketch::Point{way.x * box.centreX, way.y * box.centreY},
                            neck = tip - way * head;
        box.lines({neck - side * shaft, neck - side * wing, tip, neck + side * wing, neck + side * shaft,
                   centre + (way + side) * shaft});
    }
    box.close().textInside(head / 2, box.centreY - shaft);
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
        {"bentUpArrow", drawBentUpArrow},
        {"bentArrow", drawBentArrow},
        {"uturnArrow", drawUTurnArrow},
        {"rightArrowCallout", drawArrowCallout},
        {"leftArrowCallout", mirrored<drawArrowCallout>},
        {"downArrowCallout", transposed<drawArrowCallout>},
        {"upArrowCallout", transposed<mirrored<drawArrowCallout>>},
    };
    return presets;
}

}  // namespace folioport::fo
