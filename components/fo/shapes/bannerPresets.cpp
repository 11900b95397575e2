#include "components/fo/shapes/presets.h"

namespace folioport::fo {
namespace {

using Point = Sketch::Point;

/// Corners in a square of 21,600.
void drawOutline(Sketch& box, std::initializer_list<Point> corners, const graphics::Box& text) {
    const double across = box.width / 21600, down = box.height / 21600;
    for (const Point corner : corners) box.lines({{corner.x * across, corner.y * down}});
    box.close().text(text.x * across, text.y * down, text.right() * across, text.bottom() * down);
}

void drawExplosion(Sketch& box) {
    drawOutline(box, {{10800, 5800},  {14522, 0},     {14155, 5325},  {18380, 4457},  {16702, 7315},  {21097, 8137},
                      {17607, 10475}, {21600, 13290}, {16837, 12942}, {18145, 18095}, {14020, 14457}, {13247, 19737},
                      {10532, 14935}, {8485, 21600},  {7715, 15627},  {4762, 17617},  {5667, 13937},  {135, 14587},
                      {3722, 11775},  {0, 8615},      {4627, 7617},   {370, 2295},    {7312, 6320},   {8352, 2295}},
                graphics::Box::between({4627, 6320}, {16702, 13937}));
}

void drawWideExplosion(Sketch& box) {
    drawOutline(box, {{11462, 4342},  {14790, 0},     {14525, 5777},  {18007, 3172},  {16380, 6532},  {21600, 6645},
                      {16985, 9402},  {18270, 11290}, {16380, 12310}, {18877, 15632}, {14640, 14350}, {14942, 17370},
                      {12180, 15935}, {11612, 18842}, {9872, 17370},  {8700, 19712},  {7527, 18125},  {4917, 21600},
                      {4805, 18240},  {1285, 17825},  {3330, 15370},  {0, 12877},     {3935, 11592},  {1172, 8270},
                      {5372, 7817},   {4502, 3625},   {8550, 6382},   {9722, 1887}},
                graphics::Box::between({5372, 6382}, {14640, 15935}));
}

void drawLightning(Sketch& box) {
    drawOutline(box,
                {{8472, 0},
                 {12860, 6080},
                 {11050, 6797},
                 {16577, 12007},
                 {14767, 12877},
                 {21600, 21600},
                 {10012, 14915},
                 {12222, 13987},
                 {5022, 9705},
                 {7602, 8382},
                 {0, 3890}},
                graphics::Box::between({8757, 7437}, {13917, 14277}));
}

void drawWaves(Sketch& box, int waves, double usual, double most) {
    const double top = std::clamp(box.share("adj1", usual), 0.0, most) * box.height, swing = top * 10 / 3;
    const double shift = 2 * std::clamp(box.share("adj2", 0), -0.1, 0.1) * box.width;
    const double length = (box.width - std::abs(shift)) / waves, third = length / 3;
    const auto drawEdge = [&](double x, double y, double step, double way) {
        box.lines({{x, y}});
        for (int i = 0; i < waves; ++i, x += 3 * step)
            box.curve({x + step, y - way}, {x + 2 * step, y + way}, {x + 3 * step, y});
    };
    drawEdge(std::max(-shift, 0.0), top, third, swing);
    drawEdge(box.width + std::min(shift, 0.0), box.height - top, -third, -swing);
    box.close().textInside(std::abs(shift), 2 * top);
}
void drawWave(Sketch& box) { drawWaves(box, 1, 0.125, 0.2); }
void drawDoubleWave(Sketch& box) { drawWaves(box, 2, 0.0625, 0.125); }

/// Its ends lie behind the middle, which is higher by `lift`. The whole is bent upwards by `arch`.
void drawRibbon(Sketch& box, double lift, double arch) {
    const double part = box.width / 8, left = box.centreX * (1 - std::clamp(box.share("adj2", 0.5), 0.25, 0.75));
    const double right = box.width - left, top = arch + lift, tail = box.height - top;
    const auto rise = [&](double x) { return 4 * arch * x / box.width * (1 - x / box.width); };
    const auto slope = [&](double x) { return 4 * arch / box.width * (1 - 2 * x / box.width); };
    const auto at = [&](double x, double y) { return Point{x, y - rise(x)}; };
    const auto edge = [&](double from, double to, double y) {
        const double step = (to - from) / 3;
        const Point start = at(from, y), end = at(to, y);
        box.lines({start}).curve({from + step, start.y - slope(from) * step}, {to - step, end.y + slope(to) * step},
                                 end);
    };
    for (const bool isRight : {false, true}) {
        const double end = isRight ? box.width : 0, in = isRight ? box.width - part : part;
        const double fold = isRight ? right - part : left + part;
        if (isRight) box.figure();
        edge(end, fold, top);
        edge(fold, end, top + tail);
        box.lines({at(in, top + tail / 2)}).close();
        box.figure().polygon({at(isRight ? right : left, arch + tail), at(fold, arch + tail), at(fold, top + tail)});
    }
    box.figure();
    edge(left, right, arch);
    edge(right, left, arch + tail);
    box.close().text(left, 0, right, arch + tail);
}
void drawUpRibbon(Sketch& box) { drawRibbon(box, box.length("adj1", 0.16667, box.height, box.height / 3), 0); }
void drawCurvedUpRibbon(Sketch& box) {
    const double rise = box.length("adj1", 0.25, box.height, box.height);
    const double arch = box.length("adj3", 0.125, box.height, rise);
    drawRibbon(box, rise - arch, arch);
}

void drawScroll(Sketch& box) {
    const double roll = box.length("adj", 0.125, box.shorter, box.shorter / 4), half = roll / 2, quarter = roll / 4;
    const Point outer{half, half}, inner{quarter, quarter};
    const double right = box.width, bottom = box.height;
    box.move({0, roll + half})
        .arc(outer, 180, 90)
        .lines({{right - roll, roll}, {right - roll, half}})
        .arc(outer, 180, 180)
        .lines({{right, bottom - roll - half}})
        .arc(outer, 0, 90)
        .lines({{roll, bottom - roll}, {roll, bottom - half}})
        .arc(outer, 0, 180)
        .close();
    box.stroke().move({right - roll, roll}).lines({{right - half, roll}}).arc(outer, 90, -90);
    box.stroke().move({right - half, roll}).lines({{right - half, half}}).arc(inner, 0, 180);
    box.stroke().move({half, 2 * roll}).lines({{half, roll + half}}).arc(inner, 180, 180).arc(outer, 0, 180);
    box.stroke().move({roll, roll + half}).lines({{roll, bottom - roll}});
    box.text(roll, roll, right - half, bottom - roll);
}

}  // namespace

std::span<const NamedPreset> bannerPresets() {
    static constexpr NamedPreset presets[] = {
        {"irregularSeal1", drawExplosion},
        {"irregularSeal2", drawWideExplosion},
        {"lightningBolt", drawLightning},
        {"wave", drawWave},
        {"doubleWave", drawDoubleWave},
        {"ribbon", upsideDown<drawUpRibbon>},
        {"ribbon2", drawUpRibbon},
        {"ellipseRibbon", upsideDown<drawCurvedUpRibbon>},
        {"ellipseRibbon2", drawCurvedUpRibbon},
        {"horizontalScroll", drawScroll},
        {"verticalScroll", transposed<drawScroll>},
    };
    return presets;
}

}  // namespace folioport::fo
