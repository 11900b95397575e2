#include "components/docxrenderer/text/glyphs/GlyphCollector.h"

#include <algorithm>

#include "components/docxrenderer/page/onWhite.h"
#include "components/docxrenderer/text/glyphs/appendUsableText.h"
#include "components/docxrenderer/text/glyphs/glyphGeometry.h"
#include "components/docxrenderer/text/glyphs/withTrueAdvances.h"
#include "components/docxrenderer/thresholds.h"

namespace folioport::docxrenderer {
namespace {

Look lookOf(const GlyphRun& run, const graphics::DrawingState& state, const FamilyNames::Family& family) {
    const graphics::Matrix& m = state.transform;
    const double lean = (m.a * m.c + m.b * m.d) / m.determinant();
    const graphics::Rgba color = run.paint == GlyphRun::stroke ? state.pen.rgba() : state.brush.rgba();
    const bool isThickened = run.paint == GlyphRun::fillAndStroke && state.pen.rgba() == color;
    const bool isOutlined = run.paint == GlyphRun::fillAndStroke && state.pen.alpha > 0;
    const bool shows = color.alpha > 0 || isOutlined;
    const bool isWhite = onWhite(color) == graphics::Rgba{255, 255, 255};
    return {.family = family.name,
            .size = lookSize(state.font.size * std::abs(m.determinant()) / std::hypot(m.a, m.b)),
            .angle = lookAngle(std::atan2(m.b, m.a) / graphics::radiansPerDegree),
            .color = color,
            .outline = isOutlined && isWhite ? std::optional(state.pen.rgba()) : std::nullopt,
            .bold = state.font.bold() || family.style.bold || run.embolden || isThickened,
            .italic = state.font.italic() || family.style.italic || run.slant || std::abs(lean) > threshold::italicLean,
            .sight = shows && run.paint != GlyphRun::invisible ? Look::seen : Look::invisible};
}

std::span<const Glyph> takeCluster(std::span<const Glyph>& glyphs) {
    std::size_t length = 1;
    while (length < glyphs.size() && glyphs[length].textLength == 0) ++length;
    const std::span<const Glyph> cluster = glyphs.first(length);
    glyphs = glyphs.subspan(length);
    return cluster;
}

// Marks, which have no width, don't widen it, and may be drawn before their letter.
PageGlyph placeOf(std::span<const Glyph> cluster, const graphics::Matrix& toPage, double stretch) {
    const Glyph& letter = *std::ranges::max_element(cluster, {}, &Glyph::advance);
    float left = letter.x, right = left;
    for (const Glyph& glyph : cluster) {
        if (glyph.advance == 0) continue;
        left = std::min({left, glyph.x, glyph.x + glyph.advance});
        right = std::max({right, glyph.x, glyph.x + glyph.advance});
    }
    const graphics::Point origin = toPage({left, letter.y});
    return {static_cast<float>(origin.x), static_cast<float>(origin.y), static_cast<float>((right - left) * stretch)};
}

bool touches(const graphics::Box& one, const graphics::Box& other) {
    const graphics::Box shared = one.intersection(other);
    return shared.width >= 0 && shared.height > 0;
}

}  // namespace

std::span<const Glyph> GlyphCollector::add(DrawnPage& page, const GlyphRun& run, const graphics::DrawingState& state,
                                           const graphics::Box& shown, std::uint32_t order) {
    constexpr std::size_t longestText = 1024;  // of a cluster, in bytes: its letters must fit PageGlyph::textLength
    constexpr double pointsPerMillimetre = 1 / graphics::millimetresPerPoint;
    withoutText_.clear();
    if (!state.transform.inverse()) return {};

    const FamilyNames::Family& family = families_.of(state.font.name, run.font.get());
    const Look look = lookOf(run, state, family);
    if (!std::isfinite(look.size)) return {};
    const std::uint32_t lookNumber = looks_.numberOf(page.looks, look);
    const auto toPage = state.transform.then(graphics::Matrix::scaling(pointsPerMillimetre, pointsPerMillimetre));
    const double stretch = std::hypot(toPage.a, toPage.b);

    bool isSeen = false;
    for (std::span<const Glyph> rest = withTrueAdvances(run, state.font.size, remeasured_);
         !rest.empty() && page.text.size() < threshold::mostTextBytes;) {
        const std::span<const Glyph> cluster = takeCluster(rest);
        PageGlyph glyph = placeOf(cluster, toPage, stretch);
        glyph.advance = std::min<float>(glyph.advance, threshold::longestPageSide);
        // A mark without a width is seen with its letter, though it may begin behind the edge.
        isSeen = touches(coreOf(glyph, look), shown) || (isSeen && glyph.advance == 0);
        if (!std::isfinite(glyph.x + glyph.y + glyph.advance) || !isSeen) continue;
        if (look.angle == 0 && glyph.advance > 0) {
            glyph.cutBefore = std::max<float>(0, shown.x - glyph.x) / glyph.advance;
            glyph.cutBehind = std::max<float>(0, glyph.x + glyph.advance - shown.right()) / glyph.advance;
        }

        if (run.hasActualText && run.text.empty()) {
            if (!page.glyphs.empty()) widenOver(page.glyphs.back(), glyph, look);
            break;
        }

        glyph.textStart = page.text.size();
        const std::string_view text = run.text.substr(cluster[0].textStart, cluster[0].textLength);
        appendUsableText(page.text, text.substr(0, longestText), family.symbols);
        glyph.textLength = page.text.size() - glyph.textStart;
        glyph.look = lookNumber;
        glyph.order = order;
        if (glyph.textLength > 0) {
            page.glyphs.push_back(glyph);
        } else if (look.sight == Look::seen) {
            withoutText_.insert(withoutText_.end(), cluster.begin(), cluster.end());
        }
    }
    return withoutText_;
}

}  // namespace folioport::docxrenderer
