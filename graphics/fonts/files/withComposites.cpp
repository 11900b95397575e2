/*
 * Appends glyphs to a TrueType font that are put together from its own glyphs. Each is first
 * turned into a composite description with its bounding box and then added to GlyphData, which
 * lays out the outlines anew; metrics, counts and limits are rewritten to match. The new glyphs
 * are numbered from the old glyph count on, in the order given. Tables that the font lacks aren't
 * supplied here.
 */
#include "graphics/fonts/files/withComposites.h"

#include <algorithm>
#include <limits>

#include "graphics/fonts/files/GlyphData.h"
#include "graphics/fonts/files/rewriteTrueType.h"
#include "platform/files/bigEndian.h"

namespace folioport::graphics {
namespace {

using Part = CompositeGlyph::Part;

void appendWords(std::string& description, std::initializer_list<int> words) {
    for (const int word : words) appendBigEndian(description, word, 2);
}

/// Empty for a glyph without an outline.
std::string descriptionOf(const CompositeGlyph& composite, const GlyphData& glyphs) {
    enum Flag { wordOffsets = 0x01, placedByOffsets = 0x02, moreParts = 0x20, twoScales = 0x40, plainOffsets = 0x1000 };
    constexpr int isComposite = -1, farthest = std::numeric_limits<std::int16_t>::max();
    // The box starts inside out, so that the first part's edges replace these values.
    int left = farthest, bottom = farthest, right = -farthest, top = -farthest;
    std::string parts;
    std::size_t lastFlags = 0;
    for (const Part& part : composite.usedParts()) {
        const std::string_view original = glyphs.descriptionOf(part.glyph);
        // A part without an outline, such as a space, draws nothing and has no edges for the box.
        if (original.empty()) continue;
        const auto edge = [&](int place) -> int { return static_cast<std::int16_t>(bigEndianAt(original, place, 2)); };
        // Stretching acts on widths alone: a left edge of 100 with a factor of 8192 and an x of
        // 600 gives 50 + 600 = 650.
        left = std::min(left, part.stretched(edge(2)) + part.x);
        bottom = std::min(bottom, edge(4) + part.y);
        right = std::max(right, part.stretched(edge(6)) + part.x);
        top = std::max(top, edge(8) + part.y);
        lastFlags = parts.size();
        appendWords(parts, {wordOffsets | placedByOffsets | moreParts | twoScales | plainOffsets, part.glyph, part.x,
                            part.y, part.factor, CompositeGlyph::unstretched});
    }
    if (parts.empty()) return {};
    // Each part was written as if another followed. The last one's flag is cleared, or a reader
    // would go on past the end.
    putBigEndian(parts, lastFlags, bigEndianAt(parts, lastFlags, 2) & ~moreParts, 2);
    std::string description;
    appendWords(description, {isComposite, left, bottom, right, top});
    return description + parts;
}

/// Any glyph may now be a part, one level deeper.
void allowComposites(std::string& maxp) {
    enum Field { points = 6, contours = 8, compositePoints = 10, compositeContours = 12, parts = 28, depth = 30 };
    // The short form of "maxp" has none of these limits.
    if (maxp.size() < depth + 2) return;
    const auto at = [&](Field field) { return bigEndianAt(maxp, field, 2); };
    const auto raise = [&](Field field, std::uint32_t least) {
        putBigEndian(maxp, field, std::min<std::uint32_t>(std::max(at(field), least), UINT16_MAX), 2);
    };
    // A part can itself be a composite, so the larger limit counts: 100 points for plain and 250
    // for composite glyphs give 6 * 250 = 1500.
    const std::uint32_t mostPoints = std::max(at(points), at(compositePoints));
    const std::uint32_t mostContours = std::max(at(contours), at(compositeContours));
    raise(compositePoints, mostPoints * CompositeGlyph::mostParts);
    raise(compositeContours, mostContours * CompositeGlyph::mostParts);
    raise(parts, CompositeGlyph::mostParts);
    raise(depth, at(depth) + 1);
}

std::string metricsOf(const CFontFileTrueType& font, std::span<const CompositeGlyph> added,
                      std::span<const std::string> descriptions) {
    std::string metrics;
    for (int glyph = 0; glyph < font.glyphCount(); ++glyph)
        appendWords(metrics, {font.advance(glyph), font.leftSideBearing(glyph)});
    for (std::size_t i = 0; i < added.size(); ++i) {
        // The left side bearing is the left edge of the box. It is read as unsigned, but the same
        // two bytes are written back.
        const int left = descriptions[i].empty() ? 0 : bigEndianAt(descriptions[i], 2, 2);
        appendWords(metrics, {added[i].advance, left});
    }
    return metrics;
}

}  // namespace

std::string withComposites(const CFontFileTrueType& font, std::span<const CompositeGlyph> added) {
    GlyphData glyphs(font);
    std::vector<std::string> descriptions;
    // All descriptions are made before the first is added, so parts are looked up among the font's
    // own glyphs alone.
    for (const CompositeGlyph& each : added) descriptions.push_back(descriptionOf(each, glyphs));
    for (const std::string& description : descriptions) glyphs.add(description);

    const std::size_t count = font.glyphCount() + added.size();
    sfnt::Tables tables = copyOfTables(font);
    glyphs.layOut(std::vector(count, true)).replaceIn(tables);
    tables["hmtx"] = metricsOf(font, added, descriptions);
    putBigEndian(tables["hhea"], sfnt::hheaMetricCount, count, 2);
    putBigEndian(tables["maxp"], sfnt::maxpGlyphCount, count, 2);
    allowComposites(tables["maxp"]);
    return sfnt::assemble(sfnt::trueTypeVersion, std::move(tables));
}

}  // namespace folioport::graphics
