#include "components/fo/shapes/presets.h"

namespace folioport::fo {
namespace {

void drawLine(Sketch& box) { box.stroke().lines({{0, 0}, {box.width, box.height}}); }

/// The corners of a connector with so many legs, which go across and down in turn. Handles place all but the outer
/// ones.
std::vector<Sketch::Point> connectorCorners(const Sketch& box, int legs) {
    std::vector<Sketch::Point> corners{{0, 0}};
    for (int leg = 1; leg <= legs; ++leg) {
        const double share = leg <= legs - 2 ? box.share("adj" + std::to_string(leg), 0.5) : 1;
        corners.push_back(leg % 2 != 0 ? Sketch::Point{share * box.width, corners.back().y}
                                       : Sketch::Point{corners.back().x, share * box.height});
    }
    return corners;
}

template <int legs>
void drawBentConnector(Sketch& box) {
    box.stroke();
    for (const Sketch::Point corner : connectorCorners(box, legs)) box.lines({corner});
}

/// It swings round each corner, through the middles of the inner legs.
template <int legs>
void drawCurvedConnector(Sketch& box) {
    const std::vector<Sketch::Point> corners = connectorCorners(box, legs);
    Sketch::Point from = corners.front();
    box.stroke().move(from);
    for (int i = 1; i < legs; ++i) {
        const Sketch::Point to = i + 1 == legs ? corners.back() : (corners[i] + corners[i + 1]) * 0.5;
        box.curve((from + corners[i]) * 0.5, (corners[i] + to) * 0.5, to);
        from = to;
    }
}

void drawArc(Sketch& box) {
    const double start = box.angle("adj1", 270), sweep = clockwise(start, box.angle("adj2", 0));
    box.figure(false).arcIn(box.whole(), start, sweep).lines({{box.centreX, box.centreY}}).close();
    box.stroke().arcIn(box.whole(), start, sweep);
}

void drawLeftBracket(Sketch& box) {
    const Sketch::Point radii{box.width, box.length("adj", 0.08333, box.shorter, box.centreY)};
    box.move({box.width, box.height}).arc(radii, 90, 90).lines({{0, radii.y}}).arc(radii, 180, 90);
}

/// Upwards from its lower end at `x`. The tip lies twice the radius away: to the left, or to the right for `side` -1.
void drawBrace(Sketch& box, double x, int side, Sketch::Point radii, double tip) {
    const double stem = x - side * radii.x, outwards = 90 + side * 90, inwards = 90 - side * 90, turn = side * 90;
    box.move({x, box.height}).arc(radii, 90, turn).lines({{stem, tip + radii.y}}).arc(radii, inwards, -turn);
    box.arc(radii, 90, -turn).lines({{stem, radii.y}}).arc(radii, outwards, turn);
}

void drawLeftBrace(Sketch& box) {
    const double tip = box.length("adj2", 0.5, box.height, box.height);
    drawBrace(box, box.width, 1,
              {box.centreX, box.length("adj1", 0.08333, box.shorter, std::min(tip, box.height - tip) / 2)}, tip);
}

void drawBracketPair(Sketch& box) {
    const double size = box.length("adj", 0.16667, box.shorter, box.shorter / 2);
    const Sketch::Point radii{size, size};
    drawRoundRectangle(box.figure(false));
    box.stroke().move({size, box.height}).arc(radii, 90, 90).lines({{0, size}}).arc(radii, 180, 90);
    box.move({box.width - size, 0}).arc(radii, 270, 90).lines({{box.width, box.height - size}}).arc(radii, 0, 90);
}

void drawBracePair(Sketch& box) {
    const double size = box.length("adj", 0.08333, box.shorter, box.shorter / 4);
    box.figure(false).polygon({{size, size},
                               {2 * size, 0},
                               {box.width - 2 * size, 0},
                               {box.width - size, size},
                               {box.width - size, box.height - size},
                               {box.width - 2 * size, box.height},
                               {2 * size, box.height},
                               {size, box.height - size}});
    drawBrace(box.stroke(), 2 * size, 1, {size, size}, box.centreY);
    drawBrace(box, box.width - 2 * size, -1, {size, size}, box.centreY);
    box.textInside(size * (1 + cornerDepth), size * cornerDepth);
}

}  // namespace

std::span<const NamedPreset> linePresets() {
    static constexpr NamedPreset presets[] = {
        {"line", drawLine},
        {"lineInv", upsideDown<drawLine>},
        {"straightConnector1", drawLine},
        {"bentConnector2", drawBentConnector<2>},
        {"bentConnector3", drawBentConnector<3>},
        {"bentConnector4", drawBentConnector<4>},
        {"bentConnector5", drawBentConnector<5>},
        {"curvedConnector2", drawCurvedConnector<2>},
        {"curvedConnector3", drawCurvedConnector<3>},
        {"curvedConnector4", drawCurvedConnector<4>},
        {"curvedConnector5", drawCurvedConnector<5>},
        {"arc", drawArc},
        {"leftBracket", drawLeftBracket},
        {"rightBracket", mirrored<drawLeftBracket>},
        {"leftBrace", drawLeftBrace},
        {"rightBrace", mirrored<drawLeftBrace>},
        {"bracketPair", drawBracketPair},
        {"bracePair", drawBracePair},
    };
    return presets;
}

}  // namespace folioport::fo
