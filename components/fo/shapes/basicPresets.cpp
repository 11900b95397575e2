#include "components/fo/shapes/presets.h"

namespace folioport::fo {
namespace {

/// Each corner from the top left one on is cut off, or rounded, by its length.
void drawCorners(Sketch& box, std::array<double, 4> sizes, bool isRound) {
    const auto [first, second, third, fourth] = sizes;
    const auto corner = [&](Sketch::Point from, Sketch::Point to, double size, double angle) {
        box.lines({from});
        isRound ? box.arc({size, size}, angle, 90) : box.lines({to});
    };
    corner({0, first}, {first, 0}, first, 180);
    corner({box.width - second, 0}, {box.width, second}, second, 270);
    corner({box.width, box.height - third}, {box.width - third, box.height}, third, 0);
    corner({fourth, box.height}, {0, box.height - fourth}, fourth, 90);
    const double depth = isRound ? cornerDepth : 0.5;
    box.close().text(depth * std::max(first, fourth), depth * std::max(first, second),
                     box.width - depth * std::max(second, third), box.height - depth * std::max(third, fourth));
}

double cornerOf(const Sketch& box, const std::string& handle, double usual = 0.16667) {
    return box.length(handle, usual, box.shorter, box.shorter / 2);
}

void drawOctagon(Sketch& box) {
    const double size = cornerOf(box, "adj", cornerDepth);
    drawCorners(box, {size, size, size, size}, false);
}

template <bool isRound>
void drawOneCorner(Sketch& box) {
    drawCorners(box, {0, cornerOf(box, "adj"), 0, 0}, isRound);
}

template <bool isRound>
void drawUpperCorners(Sketch& box) {
    const double upper = cornerOf(box, "adj1"), lower = cornerOf(box, "adj2", 0);
    drawCorners(box, {upper, upper, lower, lower}, isRound);
}

template <bool isRound>
void drawOppositeCorners(Sketch& box) {
    const double first = cornerOf(box, "adj1", isRound ? 0.16667 : 0),
                 second = cornerOf(box, "adj2", isRound ? 0 : 0.16667);
    drawCorners(box, {first, second, first, second}, isRound);
}

void drawRoundAndCutCorner(Sketch& box) {
    const double round = cornerOf(box, "adj1"), cut = cornerOf(box, "adj2"), inset = round * cornerDepth;
    box.move({0, round}).arc({round, round}, 180, 90);
    box.lines({{box.width - cut, 0}, {box.width, cut}, {box.width, box.height}, {0, box.height}})
        .close()
        .text(inset, inset, box.width - cut / 2, box.height);
}

void drawPlaque(Sketch& box) {
    const double size = cornerOf(box, "adj");
    const Sketch::Point radii{size, size};
    box.move({0, size}).arc(radii, 90, -90).lines({{box.width - size, 0}}).arc(radii, 180, -90);
    box.lines({{box.width, box.height - size}})
        .arc(radii, 270, -90)
        .lines({{size, box.height}})
        .arc(radii, 0, -90)
        .close();
    box.textInside(size * (1 - cornerDepth), size * (1 - cornerDepth));
}

void drawRightTriangle(Sketch& box) {
    box.polygon({{0, box.height}, {0, 0}, {box.width, box.height}})
        .text(box.width / 12, box.height * 7 / 12, box.width * 7 / 12, box.height * 11 / 12);
}

void drawParallelogram(Sketch& box) {
    const double shift = box.length("adj", 0.25, box.shorter, box.width), inset = (1 + 5 * shift / box.width) / 12;
    box.polygon({{0, box.height}, {shift, 0}, {box.width, 0}, {box.width - shift, box.height}})
        .textInside(inset * box.width, inset * box.height);
}

void drawTrapezoid(Sketch& box) {
    const double shift = box.length("adj", 0.25, box.shorter, box.centreX), inset = shift / box.centreX / 3;
    box.polygon({{0, box.height}, {shift, 0}, {box.width - shift, 0}, {box.width, box.height}})
        .text(inset * box.width, inset * box.height, box.width - inset * box.width, box.height);
}

void drawHexagon(Sketch& box) {
    const double shift = box.length("adj", 0.25, box.shorter, box.centreX), part = shift / box.centreX;
    const double inset = (part > 0.5 ? 3 + 2 * part : 2 + 4 * part) / 24;
    box.polygon({{0, box.centreY},
                 {shift, 0},
                 {box.width - shift, 0},
                 {box.width, box.centreY},
                 {box.width - shift, box.height},
                 {shift, box.height}})
        .textInside(inset * box.width, inset * box.height);
}

/// Corners at equal angles from the top, stretched to fill the box; every second one at this share of the radius. The
/// first may stand a part of a step behind the top.
std::vector<Sketch::Point> cornersAround(const Sketch& box, int count, double inner, double first = 0) {
    graphics::Path circle;
    for (int corner = 0; corner < count; ++corner) {
        const double angle = 2 * std::numbers::pi * (first + corner) / count;
        circle.lineTo(Sketch::Point{std::sin(angle), -std::cos(angle)} * (corner % 2 == 0 ? 1 : inner));
    }
    const graphics::Matrix toBox =
        graphics::Matrix::onto(circle.bounds()).inverse()->then(graphics::Matrix::scaling(box.width, box.height));
    std::vector<Sketch::Point> corners;
    for (const Sketch::Point point : circle.points().last(count)) corners.push_back(toBox(point));
    return corners;
}

void drawPentagon(Sketch& box) {
    const std::vector<Sketch::Point> corners = cornersAround(box, 5, 1);
    for (const Sketch::Point corner : corners) box.lines({corner});
    box.close().text(corners[3].x, corners[1].y * (box.centreX - corners[3].x) / box.centreX, corners[2].x, box.height);
}

template <int count>
void drawPolygon(Sketch& box) {
    const double first = count % 2 == 0 ? 0.5 : 0;  // so that it stands on a side
    for (const Sketch::Point corner : cornersAround(box, count, 1, first)) box.lines({corner});
    box.close().textInside(box.width / 7, box.height / 7);
}

/// `usualHandle` is in 1/100,000.
template <int rays, int usualHandle>
void drawStar(Sketch& box) {
    const std::vector<Sketch::Point> corners =
        cornersAround(box, 2 * rays, 2 * box.length("adj", usualHandle / 1e5, 1, 0.5));
    graphics::Path inner;
    for (std::size_t i = 0; i < corners.size(); ++i) {
        box.lines({corners[i]});
        if (i % 2 != 0) inner.lineTo(corners[i]);
    }
    const graphics::Box body = inner.bounds();
    const double inset = rays > 6 ? cornerDepth / 2 : 0;
    box.close().text(body.x + inset * body.width, body.y + inset * body.height, body.right() - inset * body.width,
                     body.bottom() - inset * body.height);
}

void drawPlus(Sketch& box) {
    const double arm = cornerOf(box, "adj", 0.25), right = box.width - arm, bottom = box.height - arm;
    box.polygon({{0, arm},
                 {arm, arm},
                 {arm, 0},
                 {right, 0},
                 {right, arm},
                 {box.width, arm},
                 {box.width, bottom},
                 {right, bottom},
                 {right, box.height},
                 {arm, box.height},
                 {arm, bottom},
                 {0, bottom}});
    box.width > box.height ? box.textInside(0, arm) : box.textInside(arm, 0);
}

void drawFrame(Sketch& box) {
    const double side = cornerOf(box, "adj1", 0.125);
    drawRectangle(box);
    box.polygon(
           {{side, side}, {side, box.height - side}, {box.width - side, box.height - side}, {box.width - side, side}})
        .textInside(side, side);
}

void drawHalfFrame(Sketch& box) {
    const double slope = box.height / box.width, left = box.length("adj2", 0.33333, box.shorter, box.width);
    const double top = box.length("adj1", 0.33333, box.shorter, box.height - left * slope);
    box.polygon({{0, 0},
                 {box.width, 0},
                 {box.width - top / slope, top},
                 {left, top},
                 {left, box.height - left * slope},
                 {0, box.height}});
}

void drawCorner(Sketch& box) {
    const double top = box.height - box.length("adj1", 0.5, box.shorter, box.height);
    const double right = box.length("adj2", 0.5, box.shorter, box.width);
    box.polygon({{0, 0}, {right, 0}, {right, top}, {box.width, top}, {box.width, box.height}, {0, box.height}});
    box.width > box.height ? box.text(0, top, box.width, box.height) : box.text(0, 0, right, box.height);
}

void drawDiagonalStripe(Sketch& box) {
    const double share = std::clamp(box.share("adj", 0.5), 0.0, 1.0), right = share * box.width,
                 low = share * box.height;
    box.polygon({{0, low}, {right, 0}, {box.width, 0}, {0, box.height}})
        .text(0, 0, (right + box.width) / 2, (low + box.height) / 2);
}

void drawDonut(Sketch& box) {
    const double ring = cornerOf(box, "adj", 0.25);
    drawEllipse(box);
    box.ellipse({ring, ring, box.width - 2 * ring, box.height - 2 * ring});
}

/// Parts of an ellipse go clockwise from one handle to another.
void drawPie(Sketch& box) {
    const double start = box.angle("adj1", 0);
    box.move({box.centreX, box.centreY}).arcIn(box.whole(), start, clockwise(start, box.angle("adj2", 270))).close();
    box.textInside(box.centreX * cornerDepth, box.centreY * cornerDepth);
}

void drawChord(Sketch& box) {
    const double start = box.angle("adj1", 45);
    box.arcIn(box.whole(), start, clockwise(start, box.angle("adj2", 270))).close();
    box.textInside(box.centreX * cornerDepth, box.centreY * cornerDepth);
}

void drawBlockArc(Sketch& box) {
    const double start = box.angle("adj1", 180), sweep = clockwise(start, box.angle("adj2", 0));
    box.arcIn(box.whole(), start, sweep)
        .arcIn(box.whole().grown(-cornerOf(box, "adj3", 0.25)), start + sweep, -sweep)
        .close();
}

void drawHeart(Sketch& box) {
    const Sketch::Point notch{box.centreX, box.height / 4};
    const double far = box.width * 49 / 48, near = box.width * 10 / 48;
    box.move(notch)
        .curve({box.centreX + near, -box.height / 3}, {box.centreX + far, notch.y}, {box.centreX, box.height})
        .curve({box.centreX - far, notch.y}, {box.centreX - near, -box.height / 3}, notch);
    box.close().text(box.width / 6, box.height / 4, box.width * 5 / 6, box.height * 2 / 3);
}

void drawCan(Sketch& box) { drawCylinder(box, box.length("adj", 0.25, box.shorter, box.centreY)); }

void drawCube(Sketch& box) {
    const double depth = box.length("adj", 0.25, box.shorter, box.shorter), front = box.width - depth;
    box.polygon({{0, depth},
                 {depth, 0},
                 {box.width, 0},
                 {box.width, box.height - depth},
                 {front, box.height},
                 {0, box.height}})
        .text(0, depth, front, box.height);
    box.stroke().lines({{0, depth}, {front, depth}, {box.width, 0}}).move({front, depth}).lines({{front, box.height}});
}

void drawFoldedCorner(Sketch& box) {
    const double fold = cornerOf(box, "adj"), left = box.width - fold, top = box.height - fold;
    box.polygon({{0, 0}, {box.width, 0}, {box.width, top}, {left, box.height}, {0, box.height}})
        .text(0, 0, box.width, top);
    box.stroke().lines({{left, box.height}, {left + fold / 5, top + fold / 5}, {box.width, top}});
}

}  // namespace

void drawRectangle(Sketch& box) { box.polygon({{0, 0}, {box.width, 0}, {box.width, box.height}, {0, box.height}}); }

void drawRoundRectangle(Sketch& box) {
    const double size = cornerOf(box, "adj");
    drawCorners(box, {size, size, size, size}, true);
}

void drawEllipse(Sketch& box) {
    box.ellipse({0, 0, box.width, box.height}).textInside(box.centreX * cornerDepth, box.centreY * cornerDepth);
}

void drawDiamond(Sketch& box) {
    box.polygon({{0, box.centreY}, {box.centreX, 0}, {box.width, box.centreY}, {box.centreX, box.height}})
        .textInside(box.width / 4, box.height / 4);
}

void drawTriangle(Sketch& box) {
    const double tip = box.length("adj", 0.5, box.width, box.width);
    box.polygon({{0, box.height}, {tip, 0}, {box.width, box.height}})
        .text(tip / 2, box.centreY, tip / 2 + box.centreX, box.height);
}

void drawCylinder(Sketch& box, double lid) {
    const Sketch::Point radii{box.centreX, lid / 2};
    box.move({0, radii.y}).arc(radii, 180, 180).lines({{box.width, box.height - radii.y}}).arc(radii, 0, 180).close();
    box.stroke().move({box.width, radii.y}).arc(radii, 0, 180).text(0, lid, box.width, box.height - radii.y);
}

void drawCloud(Sketch& box) {
    // Arcs in a square of 43,200: their radii, and where they start and how far they go in degrees.
    constexpr double square = 43'200;
    constexpr std::array<double, 4> puffs[] = {
        {6753, 9190, -190.49, 123.78}, {5333, 7267, -144.10, 89.95}, {4365, 5945, -145.81, 99.72},
        {4857, 6595, -130.99, 117.24}, {5333, 7273, -78.71, 109.03}, {6775, 9220, -46.27, 130.27},
        {5785, 7867, 0.63, 114.03},    {6752, 9215, 22.45, 115.17},  {7720, 10543, 66.24, 75.71},
        {4360, 5918, -274.94, 146.74}, {4345, 5945, -246.83, 152.52}};
    graphics::Path cloud;
    cloud.moveTo({3900, 14370});
    for (const auto& [across, down, start, sweep] : puffs) document::continueArc(cloud, {across, down}, start, sweep);
    cloud.close();
    box.add(cloud, graphics::Matrix::scaling(box.width / square, box.height / square))
        .text(box.width * 0.1378, box.height * 0.151, box.width * 0.791, box.height * 0.8026);
}

std::span<const NamedPreset> basicPresets() {
    static constexpr NamedPreset presets[] = {
        {"roundRect", drawRoundRectangle},
        {"round1Rect", drawOneCorner<true>},
        {"round2SameRect", drawUpperCorners<true>},
        {"round2DiagRect", drawOppositeCorners<true>},
        {"snip1Rect", drawOneCorner<false>},
        {"snip2SameRect", drawUpperCorners<false>},
        {"snip2DiagRect", drawOppositeCorners<false>},
        {"snipRoundRect", drawRoundAndCutCorner},
        {"plaque", drawPlaque},
        {"ellipse", drawEllipse},
        {"diamond", drawDiamond},
        {"triangle", drawTriangle},
        {"rtTriangle", drawRightTriangle},
        {"parallelogram", drawParallelogram},
        {"trapezoid", drawTrapezoid},
        {"pentagon", drawPentagon},
        {"hexagon", drawHexagon},
        {"heptagon", drawPolygon<7>},
        {"octagon", drawOctagon},
        {"decagon", drawPolygon<10>},
        {"dodecagon", drawPolygon<12>},
        {"star4", drawStar<4, 12500>},
        {"star5", drawStar<5, 19098>},
        {"star6", drawStar<6, 28868>},
        {"star7", drawStar<7, 34601>},
        {"star8", drawStar<8, 38250>},
        {"star10", drawStar<10, 42533>},
        {"star12", drawStar<12, 37500>},
        {"star16", drawStar<16, 37500>},
        {"star24", drawStar<24, 37500>},
        {"star32", drawStar<32, 37500>},
        {"plus", drawPlus},
        {"frame", drawFrame},
        {"halfFrame", drawHalfFrame},
        {"corner", drawCorner},
        {"diagStripe", drawDiagonalStripe},
        {"donut", drawDonut},
        {"pie", drawPie},
        {"chord", drawChord},
        {"blockArc", drawBlockArc},
        {"heart", drawHeart},
        {"cloud", drawCloud},
        {"can", drawCan},
        {"cube", drawCube},
        {"foldedCorner", drawFoldedCorner},
    };
    return presets;
}

}  // namespace folioport::fo
