#include "components/fo/shapes/presets.h"

namespace folioport::fo {
namespace {

using Point = Sketch::Point;

void drawSun(Sketch& box) {
    const double inner = std::clamp(box.share("adj", 0.25), 0.125, 0.46875), radius = 0.5 - inner;
    const auto at = [&](double distance, double degrees) {
        const double angle = degrees * graphics::radiansPerDegree;
        return Point{box.width * (0.5 + distance * std::cos(angle)), box.height * (0.5 + distance * std::sin(angle))};
    };
    const double foot = radius + 0.25 * inner;
    for (int ray = 0; ray < 8; ++ray)
        box.polygon({at(0.5, 45 * ray), at(foot, 45 * ray + 13), at(foot, 45 * ray - 13)});
    box.ellipse({inner * box.width, inner * box.height, 2 * radius * box.width, 2 * radius * box.height});
    const double inset = inner + radius * cornerDepth;
    box.textInside(inset * box.width, inset * box.height);
}

void drawMoon(Sketch& box) {
    const double edge = std::clamp(box.share("adj", 0.5), 0.0, 0.875);
    const double centre = (1 - edge * edge / 2) / (1 - edge), radius = centre - edge;  // of the inner side, in widths
    const double half = std::atan2(box.centreY, (centre - 1) * box.width) / graphics::radiansPerDegree;
    box.move({box.width, box.height})
        .arc({box.width, box.centreY}, 90, 180)
        .arc({radius * box.width, radius * box.centreY}, 180 + half, -2 * half)
        .close();
    box.text(box.width * edge / 4, box.height / 4, box.width * edge, box.height * 3 / 4);
}

void drawSmiley(Sketch& box) {
    const double bend = std::clamp(box.share("adj", 0.04653), -0.04653, 0.04653) * box.height;
    const double left = box.width * 0.229, corner = box.height * 0.7646 - bend;
    const Point eye{box.width * 0.104, box.height * 0.104};
    drawEllipse(box);
    box.figure();
    for (const double x : {0.34, 0.66})
        box.ellipse({box.width * x - eye.x / 2, box.height * 0.35 - eye.y / 2, eye.x, eye.y});
    box.stroke().move({left, corner}).curve({box.centreX, corner + 4 * bend}, {box.width - left, corner});
}

void drawNoSmoking(Sketch& box) {
    const double band = std::clamp(box.share("adj", 0.1875), 0.0, 0.5), radius = 0.5 - band;
    const double angle = std::acos(std::min(band / 2 / radius, 1.0)) / graphics::radiansPerDegree;
    graphics::Path sign;
    sign.moveTo({0.5, 0});
    sign.arcTo({-0.5, -0.5, 1, 1}, 0, 360);
    sign.close();
    for (const double side : {-45.0, 135.0}) {
        const double start = (side - angle) * graphics::radiansPerDegree;
        sign.moveTo({radius * std::cos(start), radius * std::sin(start)});
        sign.arcTo({-radius, -radius, 2 * radius, 2 * radius}, side - angle, 2 * angle);
        sign.close();
    }
    box.add(sign, {box.width, 0, 0, box.height, box.centreX, box.centreY})
        .textInside(box.centreX * cornerDepth, box.centreY * cornerDepth);
}

void drawTeardrop(Sketch& box) {
    const double reach = std::clamp(box.share("adj", 1), 0.0, 2.0);
    const Point tip{box.centreX * (1 + reach), box.centreY * (1 - reach)};
    box.move({box.width, box.centreY})
        .arc({box.centreX, box.centreY}, 0, 270)
        .curve({(box.centreX + tip.x) / 2, 0}, tip)
        .curve({box.width, (box.centreY + tip.y) / 2}, {box.width, box.centreY})
        .close();
    box.textInside(box.centreX * cornerDepth, box.centreY * cornerDepth);
}

void drawBevel(Sketch& box) {
    const double size = box.length("adj", 0.125, box.shorter, box.shorter / 2);
    const double right = box.width - size, bottom = box.height - size;
    drawRectangle(box);
    box.figure().polygon({{size, size}, {right, size}, {right, bottom}, {size, bottom}});
    box.stroke().move({0, 0}).lines({{size, size}});
    box.stroke().move({box.width, 0}).lines({{right, size}});
    box.stroke().move({box.width, box.height}).lines({{right, bottom}});
    box.stroke().move({0, box.height}).lines({{size, bottom}});
    box.textInside(size, size);
}

/// The usual measures of both handles are in 1/100,000.
template <int teeth, int usualHeight, int usualSlope>
void drawGear(Sketch& box) {
    const double height = box.length("adj1", usualHeight / 1e5, box.shorter, box.shorter / 5);
    const double slope = box.length("adj2", usualSlope / 1e5, box.shorter, height / 2);
    const graphics::Box wheel = box.whole().grown(-height);
    const double half = std::atan2(height + slope, std::min(wheel.width, wheel.height));
    const auto onWheel = [&](double angle) {
        return wheel.centre() + Point{wheel.width / 2 * std::sin(angle), -wheel.height / 2 * std::cos(angle)};
    };
    const auto degreesTo = [&](Point point) {
        return std::atan2(point.y - box.centreY, point.x - box.centreX) / graphics::radiansPerDegree;
    };
    for (int tooth = 0; tooth < teeth; ++tooth) {
        const double step = 2 * std::numbers::pi / teeth, axis = tooth * step;
        const Point from = onWheel(axis - half), to = onWheel(axis + half);
        const Point way{wheel.width * std::cos(axis), wheel.height * std::sin(axis)};
        const Point side = way * (1 / std::hypot(way.x, way.y)), rise = Point{side.y, -side.x} * height;
        box.lines({from, from + side * slope + rise, to - side * slope + rise});
        box.arcIn(wheel, degreesTo(to), clockwise(degreesTo(to), degreesTo(onWheel(axis + step - half))));
    }
    box.close().textInside(height + wheel.width / 2 * cornerDepth, height + wheel.height / 2 * cornerDepth);
}

void drawFunnel(Sketch& box) {
    const double slant = std::atan2(box.height, 14 * box.width) / graphics::radiansPerDegree, rim = box.shorter / 20;
    const graphics::Box top{0, 0, box.width, box.centreY};
    box.arcIn(top, 180 - slant, 180 + 2 * slant)
        .arcIn({box.width * 3 / 8, box.height * 7 / 8, box.width / 4, box.height / 8}, slant, 180 - 2 * slant)
        .close()
        .ellipse(top.grown(-rim));
}

/// Two bars that cross in the middle. From there `one` leads to an end, and `other` to the next one clockwise; `half`
/// is half their thickness.
void drawCross(Sketch& box, Point one, Point other, double half) {
    const Point centre{box.centreX, box.centreY};
    for (const auto& [end, next] :
         {std::pair{one, other}, {other, one * -1}, {one * -1, other * -1}, {other * -1, one}}) {
        const Point way = end * (1 / std::hypot(end.x, end.y)), nextWay = next * (1 / std::hypot(next.x, next.y));
        const Point side = Point{-way.y, way.x} * half;
        const double sine = way.x * nextWay.y - way.y * nextWay.x;
        box.lines({centre + end - side, centre + end + side, centre + (way + nextWay) * (half / sine)});
    }
    box.close();
}

constexpr double signReach = 0.36745;  // of mathematical signs, from the middle in shares of the sides

double barOf(const Sketch& box, double whole) { return box.length("adj1", 0.2352, whole, whole * 0.7349); }

void drawPlusSign(Sketch& box) {
    drawCross(box, {signReach * box.width, 0}, {0, signReach * box.height}, barOf(box, box.shorter) / 2);
}

void drawMultiplySign(Sketch& box) {
    const Point end{box.width * 0.2598, box.height * 0.2598};
    drawCross(box, {end.x, -end.y}, end, barOf(box, box.shorter) / 2);
}

void addBar(Sketch& box, double top, double height) {
    box.add(graphics::Path::rectangle({box.centreX - signReach * box.width, top, 2 * signReach * box.width, height}));
}

void drawMinusSign(Sketch& box) {
    const double bar = barOf(box, box.height);
    addBar(box, box.centreY - bar / 2, bar);
}

void drawDivisionSign(Sketch& box) {
    const double bar = barOf(box, box.height), dot = box.length("adj3", 0.1176, box.height, box.centreX);
    const double way = bar / 2 + box.length("adj2", 0.0588, box.height, box.height) + dot;
    addBar(box, box.centreY - bar / 2, bar);
    for (const double y : {box.centreY - way, box.centreY + way})
        box.ellipse({box.centreX - dot, y - dot, 2 * dot, 2 * dot});
}

void drawEqualSign(Sketch& box) {
    const double bar = barOf(box, box.height), gap = box.length("adj2", 0.1176, box.height, box.height) / 2;
    addBar(box, box.centreY - gap - bar, bar);
    addBar(box, box.centreY + gap, bar);
}

/// The upper half of its outline, and the same turned round.
void drawUnequalSign(Sketch& box) {
    const double bar = barOf(box, box.height), gap = box.length("adj3", 0.1176, box.height, box.height) / 2;
    const double angle = std::clamp(box.angle("adj2", 110), 70.0, 110.0) * graphics::radiansPerDegree,
                 end = signReach * box.width;
    const Point up{-std::cos(angle), -std::sin(angle)}, side = Point{-up.y, up.x} * (bar / 2);
    const auto cut = [&](double y, int edge) { return Point{(y - edge * side.y) * up.x / up.y + edge * side.x, y}; };
    const double top = std::abs(side.y) - box.centreY;
    const Point tip = up * (top / up.y);
    const Point upper[] = {{-end, -gap - bar}, cut(-gap - bar, -1), tip - side,   tip + side,  cut(-gap - bar, 1),
                           {end, -gap - bar},  {end, -gap},         cut(-gap, 1), cut(gap, 1), {end, gap}};
    for (const int half : {1, -1})
        for (const Point point : upper) box.lines({Point{box.centreX, box.centreY} + point * half});
    box.close();
}

/// A button with a sign in its middle, in a square of 8.
void drawButton(Sketch& box, std::initializer_list<std::initializer_list<Point>> polygons) {
    const double unit = box.shorter * 3 / 32;
    const graphics::Matrix toMiddle{unit, 0, 0, unit, box.centreX - 4 * unit, box.centreY - 4 * unit};
    drawRectangle(box);
    box.figure();
    for (const std::initializer_list<Point> polygon : polygons) {
        graphics::Path part;
        for (const Point corner : polygon) part.lineTo(corner);
        part.close();
        box.add(part, toMiddle);
    }
}

void drawNextButton(Sketch& box) { drawButton(box, {{{0, 0}, {8, 4}, {0, 8}}}); }
void drawEndButton(Sketch& box) { drawButton(box, {{{0, 0}, {6, 4}, {0, 8}}, {{7, 0}, {8, 0}, {8, 8}, {7, 8}}}); }

void drawHomeButton(Sketch& box) {
    drawButton(
        box, {{{4, 0}, {5.5, 1.5}, {5.5, 0.5}, {6.5, 0.5}, {6.5, 2.5}, {8, 4}, {7, 4}, {7, 8}, {1, 8}, {1, 4}, {0, 4}},
              {{3.5, 8}, {3.5, 5.5}, {4.5, 5.5}, {4.5, 8}}});
}

void drawReturnButton(Sketch& box) {
    drawButton(box, {{{0, 2}, {2, 2}, {2, 6}, {5, 6}, {5, 2}, {4, 2}, {6, 0}, {8, 2}, {7, 2}, {7, 8}, {0, 8}}});
}

void drawDocumentButton(Sketch& box) {
    drawButton(box, {{{1, 0}, {5, 0}, {7, 2}, {7, 8}, {1, 8}}, {{5, 0}, {5, 2}, {7, 2}}});
}

void drawSoundButton(Sketch& box) {
    drawButton(box, {{{0, 2.5}, {2.5, 2.5}, {5, 0}, {5, 8}, {2.5, 5.5}, {0, 5.5}},
                     {{6, 2.5}, {8, 1}, {8, 1.4}, {6, 2.9}},
                     {{6, 3.8}, {8, 3.8}, {8, 4.2}, {6, 4.2}},
                     {{6, 5.1}, {8, 6.6}, {8, 7}, {6, 5.5}}});
}

void drawMovieButton(Sketch& box) {
    drawButton(box, {{{0, 2}, {5.5, 2}, {5.5, 3.2}, {8, 2.2}, {8, 5.8}, {5.5, 4.8}, {5.5, 6}, {1, 6}, {1, 4}, {0, 4}}});
}

void drawInformationButton(Sketch& box) {
    drawButton(
        box,
        {{{3.4, 1.2}, {4.6, 1.2}, {4.6, 2.2}, {3.4, 2.2}},
         {{3, 2.8}, {4.6, 2.8}, {4.6, 6}, {5.2, 6}, {5.2, 6.6}, {2.8, 6.6}, {2.8, 6}, {3.4, 6}, {3.4, 3.4}, {3, 3.4}}});
    const double radius = box.shorter * 3 / 8;
    box.ellipse({box.centreX - radius, box.centreY - radius, 2 * radius, 2 * radius});
}

void drawHelpButton(Sketch& box) {
    drawButton(box, {{{3.4, 6.8}, {4.6, 6.8}, {4.6, 8}, {3.4, 8}}});
    const double unit = box.shorter * 3 / 32, top = box.centreY - 4 * unit;
    const graphics::Box hook{box.centreX - 2 * unit, top, 4 * unit, 4 * unit};
    box.move({hook.x, hook.centre().y})
        .arcIn(hook, 180, 240)
        .lines({{box.centreX + 0.6 * unit, top + 6 * unit}, {box.centreX - 0.6 * unit, top + 6 * unit}})
        .arcIn(hook.grown(-unit), 90, -270)
        .close();
}

}  // namespace

std::span<const NamedPreset> signPresets() {
    static constexpr NamedPreset presets[] = {
        {"sun", drawSun},
        {"moon", drawMoon},
        {"smileyFace", drawSmiley},
        {"noSmoking", drawNoSmoking},
        {"teardrop", drawTeardrop},
        {"bevel", drawBevel},
        {"gear6", drawGear<6, 15000, 3526>},
        {"gear9", drawGear<9, 10000, 1763>},
        {"funnel", drawFunnel},
        {"mathPlus", drawPlusSign},
        {"mathMinus", drawMinusSign},
        {"mathMultiply", drawMultiplySign},
        {"mathDivide", drawDivisionSign},
        {"mathEqual", drawEqualSign},
        {"mathNotEqual", drawUnequalSign},
        {"actionButtonHome", drawHomeButton},
        {"actionButtonHelp", drawHelpButton},
        {"actionButtonInformation", drawInformationButton},
        {"actionButtonReturn", drawReturnButton},
        {"actionButtonDocument", drawDocumentButton},
        {"actionButtonSound", drawSoundButton},
        {"actionButtonMovie", drawMovieButton},
        {"actionButtonForwardNext", drawNextButton},
        {"actionButtonBackPrevious", mirrored<drawNextButton>},
        {"actionButtonEnd", drawEndButton},
        {"actionButtonBeginning", mirrored<drawEndButton>},
    };
    return presets;
}

}  // namespace folioport::fo
