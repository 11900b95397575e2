/*
 * Appends wider or narrower copies of a font's glyphs, each as a composite that refers to the
 * original and scales it, so that no outline is stored twice. The box, advance and side bearing
 * are scaled sideways by the same factor, while heights stay. The copies follow the font's last
 * glyph in the order given: in a font of 200 glyphs the first is number 200.
 */
#include "graphics/fonts/files/withStretchedGlyphs.h"

#include <algorithm>
#include <cmath>

#include "graphics/fonts/files/GlyphData.h"
#include "graphics/fonts/files/rewriteTrueType.h"
#include "platform/files/bigEndian.h"

namespace folioport::graphics {
namespace {

// A factor of 8192 makes 250 out of 500. The leading 1.0 turns the product into a double, so it
// can't overflow as an int could.
int stretchedLength(int length, int factor) { return std::lround(1.0 * length * factor / StretchedGlyph::unstretched); }

/// Empty for a glyph without an outline.
std::string compositeOf(StretchedGlyph stretched, std::string_view original) {
    constexpr int composite = -1, placedByOffsets = 0x02, twoScales = 0x40, noOffsets = 0;
    if (original.empty()) return {};
    const auto edge = [&](int place) -> int { return static_cast<std::int16_t>(bigEndianAt(original, place, 2)); };
    const int factor = stretched.factor;
    std::string description;
    // Without a flag for word offsets the two offsets are single bytes, so one zero word holds
    // both. The description takes 20 bytes.
    for (const int word :
         {composite, stretchedLength(edge(2), factor), edge(4), stretchedLength(edge(6), factor), edge(8),
          placedByOffsets | twoScales, int{stretched.glyph}, noOffsets, factor, StretchedGlyph::unstretched}) {
        appendBigEndian(description, word, 2);
    }
    return description;
}

/// Any glyph may now be a part, one level deeper.
void allowComposites(std::string& maxp) {
    enum Field { points = 6, contours = 8, compositePoints = 10, compositeContours = 12, parts = 28, depth = 30 };
    if (maxp.size() < depth + 2) return;
    const auto at = [&](Field field) { return bigEndianAt(maxp, field, 2); };
    const auto raise = [&](Field field, std::uint32_t least) {
        putBigEndian(maxp, field, std::max(at(field), least), 2);
    };
    // A single part adds no points: a stretched plain glyph needs the plain limit, and a stretched
    // composite is covered by the present value.
    raise(compositePoints, at(points));
    raise(compositeContours, at(contours));
    raise(parts, 1);
    raise(depth, at(depth) + 1);
}

std::string metricsOf(const CFontFileTrueType& font, std::span<const StretchedGlyph> added) {
    std::string metrics;
    const auto append = [&](int glyph, int factor) {
        appendBigEndian(metrics, stretchedLength(font.advance(glyph), factor), 2);
        appendBigEndian(metrics, stretchedLength(font.leftSideBearing(glyph), factor), 2);
    };
    // This factor leaves lengths as they are; the loop writes a full entry even for glyphs that
    // shared an advance.
    for (int glyph = 0; glyph < font.glyphCount(); ++glyph) append(glyph, StretchedGlyph::unstretched);
    for (const auto [glyph, factor] : added) append(glyph, factor);
    return metrics;
}

}  // namespace

std::string withStretchedGlyphs(const CFontFileTrueType& font, std::span<const StretchedGlyph> added) {
    GlyphData glyphs(font);
    std::vector<std::string> composites;
    for (const StretchedGlyph& each : added) composites.push_back(compositeOf(each, glyphs.descriptionOf(each.glyph)));
    for (const std::string& composite : composites) glyphs.add(composite);

    const std::size_t count = font.glyphCount() + added.size();
    sfnt::Tables tables = copyOfTables(font);
    glyphs.layOut(std::vector(count, true)).replaceIn(tables);
    tables["hmtx"] = metricsOf(font, added);
    putBigEndian(tables["hhea"], sfnt::hheaMetricCount, count, 2);
    putBigEndian(tables["maxp"], sfnt::maxpGlyphCount, count, 2);
    allowComposites(tables["maxp"]);
    return sfnt::assemble(sfnt::trueTypeVersion, std::move(tables));
}

}  // namespace folioport::graphics
