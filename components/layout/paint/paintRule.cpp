/*
 * Paints the lines of borders, and plain filled boxes. paintRule first lays a band over the area,
 * a frame with a start, an end and a direction across, in which the shapes are described by shares
 * from 0 to 1, whatever way the line runs. The kind then decides: waves are stroked as zigzags,
 * dashed kinds as one line along the middle, and the others filled as strips. Strokes run in a
 * saved group, which brings the pen back; fills leave the brush's colour changed.
 */
#include "components/layout/paint/paintRule.h"

#include "components/layout/paint/paintPage.h"
#include "graphics/drawing/commands.h"

namespace folioport::layout {
namespace {

/// A rule as seen along its course: it runs from `start` to `end`, and `across` leads from its outer edge to its inner.
struct RuleBand {
    graphics::Point start, end, across;

    double width() const { return std::hypot(across.x, across.y); }
    double length() const { return std::hypot(end.x - start.x, end.y - start.y); }
    // `along` goes from 0 at the start to 1 at the end, `share` from 0 at the outer edge to 1 at
    // the inner.
    graphics::Point at(double along, double share) const { return start + (end - start) * along + across * share; }
};

RuleBand bandOf(const Rule& rule, const graphics::Box& area) {
    const graphics::Point corner{area.x, area.y}, opposite{area.right(), area.bottom()};
    RuleBand band{corner, {opposite.x, corner.y}, {0, area.height}};
    if (rule.course == Rule::Course::down) band = {corner, {corner.x, opposite.y}, {area.width, 0}};
    if (rule.course == Rule::Course::diagonalDown || rule.course == Rule::Course::diagonalUp) {
        band = rule.course == Rule::Course::diagonalDown ? RuleBand{corner, opposite}
                                                         : RuleBand{{corner.x, opposite.y}, {opposite.x, corner.y}};
        const graphics::Point way = band.end - band.start;
        // A diagonal gets its width from the border, as the area is the whole box it crosses. For
        // a way of (30, 40), 50 long, and a width of 1, `across` is (-0.8, 0.6). Moving the band
        // back by half of that puts the diagonal in its middle.
        const graphics::Point across =
            graphics::Point{-way.y, way.x} * (inMillimetres(rule.border.width) / band.length());
        band = {band.start - across * 0.5, band.end - across * 0.5, across};
    }
    // A mirrored rule has its outer edge on the opposite side, so the band begins there and leads
    // back. A level band from y = 0 to y = 3 then starts at y = 3 with `across` (0, -3), and
    // uneven strokes change places.
    return rule.mirrored ? RuleBand{band.at(0, 1), band.at(1, 1), band.across * -1} : band;
}

/// Where the strokes of a kind begin and end across the band.
std::vector<std::pair<double, double>> strokesOf(LineKind kind) {
    switch (kind) {
        case LineKind::twofold: return {{0, 1.0 / 3}, {2.0 / 3, 1}};
        case LineKind::threefold: return {{0, 0.2}, {0.4, 0.6}, {0.8, 1}};
        case LineKind::thinThick: return {{0, 0.5}, {0.75, 1}};
        case LineKind::thickThin: return {{0, 0.25}, {0.5, 1}};
        case LineKind::thinThickThin: return {{0, 1.0 / 6}, {1.0 / 3, 2.0 / 3}, {5.0 / 6, 1}};
        // The two waves share the middle fifth of the band. They bend in step, so they don't
        // cross.
        case LineKind::doubleWave: return {{0, 0.6}, {0.4, 1}};
        default: return {{0, 1}};
    }
}

/// In widths of the line.
std::vector<double> dashesOf(LineKind kind) {
    // Lengths drawn and left out take turns, beginning with a drawn one. An empty list tells
    // paintRule that the kind isn't dashed.
    switch (kind) {
        case LineKind::dotted: return {1, 1};
        case LineKind::dashed: return {4, 3};
        case LineKind::longDashed: return {10, 4};
        case LineKind::dotDash: return {5, 2, 1, 2};
        case LineKind::dotDotDash: return {5, 2, 1, 2, 1, 2};
        default: return {};
    }
}

/// An inner stroke begins at a corner as far inside as it lies across the band.
void addStrip(const Rule& rule, const RuleBand& band, double from, double to, graphics::Path& path) {
    // The depth of the stroke, as a share of the band's length. In a band 3 wide and 100 long, a
    // stroke that begins at 2/3 lies 2 deep and so starts at 0.02, where the inner stroke of an
    // equally wide neighbour runs.
    const double inset = from * band.width() / band.length();
    const double start = rule.cornerAtStart ? inset : 0, end = rule.cornerAtEnd ? 1 - inset : 1;
    path.moveTo(band.at(start, from));
    path.lineTo(band.at(end, from));
    path.lineTo(band.at(end, to));
    path.lineTo(band.at(start, to));
    path.close();
}

void addWave(const RuleBand& band, double from, double to, graphics::Path& path) {
    constexpr double shortestFlank = 0.5, mostFlanks = 4000;  // millimetres
    // A flank is about as long as the band is wide, which gives slopes of 45 degrees over the full
    // width: 100 long and 2 wide makes 50 flanks. The lower bound keeps very thin lines from
    // breaking into countless points, and the division below spreads the flanks evenly to the very
    // end.
    const int flanks =
        static_cast<int>(std::clamp(band.length() / std::max(band.width(), shortestFlank), 1.0, mostFlanks));
    path.moveTo(band.at(0, from));
    for (int flank = 1; flank <= flanks; ++flank) path.lineTo(band.at(1.0 * flank / flanks, flank % 2 ? to : from));
}

void strokeRule(const graphics::Path& path, double width, std::vector<double> dashes, Color color,
                IKwRenderer& renderer) {
    const graphics::CommandGroup saved(renderer, IKwRenderer::saved);
    constexpr double shortestDot = 0.5;  // points
    // From widths of the line to points: at 2 points wide, dashes of 4 and 3 become 8 and 6.
    // Thinner lines than half a point count as half a point here, so their dots stay visible.
    for (double& dash : dashes) dash *= std::max(width / graphics::millimetresPerPoint, shortestDot);
    renderer.SetPenColor(color);
    renderer.SetPenSize(width);
    // Other caps would reach into the gaps and could close those between dots.
    renderer.SetPenLineStartCap(IKwRenderer::flatCap);
    renderer.SetPenDashStyle(IKwRenderer::customDashes);
    renderer.PenDashPattern(dashes);
    requireDrawn(graphics::drawPath(renderer, path, IKwRenderer::stroke), renderer);
}

void fillPath(const graphics::Path& path, Color color, IKwRenderer& renderer) {
    renderer.SetBrushColor1(color);
    requireDrawn(graphics::drawPath(renderer, path, IKwRenderer::fillNonZero), renderer);
}

}  // namespace

void fillBox(const graphics::Box& area, Color color, IKwRenderer& renderer) {
    if (!area.isEmpty()) fillPath(graphics::Path::rectangle(area), color, renderer);
}

void paintRule(const Rule& rule, const graphics::Box& area, IKwRenderer& renderer) {
    if (!rule.border || area.isEmpty()) return;
    const LineKind kind = rule.border.kind;
    const RuleBand band = bandOf(rule, area);
    graphics::Path path;
    if (kind == LineKind::wave || kind == LineKind::doubleWave) {
        for (const auto& [from, to] : strokesOf(kind)) addWave(band, from, to, path);
        strokeRule(path, band.width() / (kind == LineKind::wave ? 3 : 5), {}, rule.border.color, renderer);
    } else if (const auto dashes = dashesOf(kind); !dashes.empty()) {
        // A stroke along the middle, as wide as the band, covers it from edge to edge.
        path.moveTo(band.at(0, 0.5));
        path.lineTo(band.at(1, 0.5));
        strokeRule(path, band.width(), dashes, rule.border.color, renderer);
    } else {
        for (const auto& [from, to] : strokesOf(kind)) addStrip(rule, band, from, to, path);
        fillPath(path, rule.border.color, renderer);
    }
}

}  // namespace folioport::layout
