#include "components/docxrenderer/text/glyphs/glyphGeometry.h"

#include <algorithm>
#include <array>

#include "components/docxrenderer/thresholds.h"

namespace folioport::docxrenderer {
namespace {

constexpr int quarterDegrees = 90;
constexpr int quarters = 4;

// The box is measured from the glyph's origin, along and across its base line.
graphics::Box placed(const graphics::Box& box, const PageGlyph& glyph, const Look& look) {
    const graphics::Box turned =
        look.angle == 0 ? box : graphics::Matrix::rotation(look.angle * graphics::radiansPerDegree).around(box);
    return {turned.x + glyph.x, turned.y + glyph.y, turned.width, turned.height};
}

}  // namespace

graphics::Box boxOf(const PageGlyph& glyph, const Look& look) {
    constexpr double heightEm = threshold::glyphAscentEm + threshold::glyphDescentEm;
    return placed({0, -threshold::glyphAscentEm * look.size, glyph.advance, heightEm * look.size}, glyph, look);
}

graphics::Box coreOf(const PageGlyph& glyph, const Look& look) {
    const double width = threshold::glyphCoreShare * glyph.advance, height = threshold::glyphCoreEm * look.size;
    return placed({(glyph.advance - width) / 2, -height, width, height}, glyph, look);
}

void widenOver(PageGlyph& glyph, const PageGlyph& other, const Look& look) {
    const double angle = look.angle * graphics::radiansPerDegree, cosine = std::cos(angle), sine = std::sin(angle);
    const double way = (other.x - glyph.x) * cosine + (other.y - glyph.y) * sine;
    if (way > glyph.advance + look.size || way + other.advance < -look.size) return;
    const double begin = std::min(0.0, way), end = std::max<double>(glyph.advance, way + other.advance);
    glyph.x += begin * cosine;
    glyph.y += begin * sine;
    glyph.advance = end - begin;
}

double lookAngle(double degrees) {
    constexpr double stepsPerDegree = 20, wholeTurn = quarters * quarterDegrees;
    const double angle = std::fmod(std::round(degrees * stepsPerDegree) / stepsPerDegree, wholeTurn);
    return angle < 0 ? angle + wholeTurn : std::abs(angle);
}

double lookSize(double size) {
    constexpr double stepsPerPoint = 100;
    return std::clamp(std::round(size * stepsPerPoint) / stepsPerPoint, threshold::smallestFontSize,
                      threshold::largestFontSize);
}

int uprightTurn(const DrawnPage& page) {
    std::vector<std::size_t> uses(page.looks.size());
    for (const PageGlyph& glyph : page.glyphs) ++uses[glyph.look];
    std::array<std::size_t, quarters> counts{};
    for (std::size_t i = 0; i < uses.size(); ++i) {
        const int quarter = std::lround(page.looks[i].angle / quarterDegrees);
        if (std::abs(page.looks[i].angle - quarter * quarterDegrees) <= threshold::levelDegrees)
            counts[quarter % quarters] += uses[i];
    }
    for (int quarter = 1; quarter < quarters; ++quarter) {
        if (2 * counts[quarter] > page.glyphs.size()) return (quarters - quarter) * quarterDegrees;
    }
    return 0;
}

void transformGlyphs(DrawnPage& page, const graphics::Matrix& matrix) {
    const double scale = matrix.scale(), turn = std::atan2(matrix.b, matrix.a) / graphics::radiansPerDegree;
    for (Look& look : page.looks) {
        look.size = lookSize(look.size * scale);
        look.angle = lookAngle(look.angle + turn);
    }
    for (PageGlyph& glyph : page.glyphs) {
        const graphics::Point origin = matrix({glyph.x, glyph.y});
        glyph.x = origin.x;
        glyph.y = origin.y;
        glyph.advance *= scale;
    }
}

}  // namespace folioport::docxrenderer
