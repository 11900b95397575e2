/*
 * Finds the bytes of each glyph in "glyf" through the offsets of "loca", and builds both tables
 * anew from a chosen set of glyphs. The constructor puts the offsets in ascending order and cuts
 * "glyf" between neighbours, so a disordered "loca" still yields descriptions. closureOf makes the
 * flags that layOut takes, and replaceIn moves the result into a font's tables. Until layOut
 * copies them, the descriptions are views into the font's bytes, which must stay alive.
 */
#include "graphics/fonts/files/GlyphData.h"

#include <algorithm>
#include <numeric>
#include <tuple>

#include "platform/files/bigEndian.h"

namespace folioport::graphics {
namespace {

constexpr std::uint32_t shortestGlyphDescription = 12;
constexpr std::size_t glyphHeaderSize = 10;
constexpr std::size_t largestShortLocaOffset = 2 * UINT16_MAX;

/// The entries of "loca" as they lie in "glyf". Of those with one offset only the last gets the bytes, so the ones
/// that are meant to be empty come first.
std::vector<int> entriesByOffset(const std::vector<std::uint32_t>& offsets) {
    std::vector<int> entries(offsets.size());
    std::iota(entries.begin(), entries.end(), 0);
    if (std::ranges::is_sorted(offsets)) return entries;
    // Offsets 40, 0, 40, 40 give the order 1, 2, 3, 0, so entry 0 gets the bytes from 40 on, and
    // entries 2 and 3 stay empty.
    std::ranges::sort(entries, {}, [&](int entry) {
        const bool hasBytes = entry + 1 < std::ssize(offsets) && offsets[entry + 1] != offsets[entry];
        return std::tuple(offsets[entry], hasBytes, entry);
    });
    return entries;
}

void appendGlyphParts(std::vector<std::uint16_t>& glyphs, std::string_view description) {
    enum Flag { wordArguments = 0x01, oneScale = 0x08, moreParts = 0x20, twoScales = 0x40, wholeMatrix = 0x80 };
    const bool isComposite = static_cast<std::int16_t>(bigEndianAt(description, 0, 2)) < 0;
    if (!isComposite) return;
    for (std::size_t part = glyphHeaderSize; part + 4 <= description.size();) {
        const std::uint32_t flags = bigEndianAt(description, part, 2);
        glyphs.push_back(bigEndianAt(description, part + 2, 2));
        if (!(flags & moreParts)) return;
        // Flags and glyph number take 4 bytes, the two arguments 4 or 2, and then comes the scale.
        // Flags 0x29 make a step of 8 + 2 = 10 bytes.
        part += flags & wordArguments ? 8 : 6;
        part += flags & oneScale ? 2 : flags & twoScales ? 4 : flags & wholeMatrix ? 8 : 0;
    }
}

}  // namespace

GlyphData::GlyphData(const CFontFileTrueType& font)
    : descriptions_(font.glyphCount()), hadLongLoca_(font.hasLongLoca()) {
    const CFontFileTrueType::TableEntry& glyf = *font.findTable("glyf");
    const std::vector<std::uint32_t> offsets = readOffsets(font);
    const std::vector<int> entries = entriesByOffset(offsets);
    for (std::size_t place = 0; place < entries.size(); ++place) {
        const int glyph = entries[place];
        const std::int64_t end = place + 1 < entries.size() ? offsets[entries[place + 1]] : glyf.length;
        const std::int64_t start = std::int64_t{glyf.offset} + offsets[glyph], length = end - offsets[glyph];
        // The last entry of "loca" only marks an end and has no glyph.
        if (glyph < font.glyphCount() && font.isRangeInFile(start, length)) {
            descriptions_[glyph] = font.bytes().substr(start, length);
        }
    }
}

std::vector<std::uint32_t> GlyphData::readOffsets(const CFontFileTrueType& font) {
    std::vector<std::uint32_t> offsets{font.glyphOffset(0)};
    for (int glyph = 1; glyph <= font.glyphCount(); ++glyph) {
        const std::uint32_t offset = font.glyphOffset(glyph);
        std::uint32_t& previous = offsets.back();
        const bool isStump = offset > previous && offset - previous < shortestGlyphDescription;
        wasDisordered_ |= offset < previous || isStump;
        // Offsets 0, 100, 108 become 0, 108, 108, so the 8-byte glyph 1 turns empty. This must
        // come before push_back, which may move the elements and leave the reference dangling.
        if (isStump) previous = offset;
        offsets.push_back(offset);
    }
    return offsets;
}

std::vector<bool> GlyphData::closureOf(std::span<const std::uint16_t> glyphs) const {
    std::vector<bool> kept(descriptions_.size());
    std::vector<std::uint16_t> waiting(glyphs.begin(), glyphs.end());
    waiting.push_back(0);
    while (!waiting.empty()) {
        const std::uint16_t glyph = waiting.back();
        waiting.pop_back();
        if (glyph >= kept.size() || kept[glyph]) continue;
        // Marking a glyph before its parts are pushed ends the walk even when composites contain
        // each other.
        kept[glyph] = true;
        appendGlyphParts(waiting, descriptions_[glyph]);
    }
    return kept;
}

GlyphData::Layout GlyphData::layOut(const std::vector<bool>& kept) const {
    Layout layout;
    std::vector<std::uint32_t> offsets{0};
    for (std::size_t glyph = 0; glyph < descriptions_.size(); ++glyph) {
        // Padding to a multiple of 4, such as 2 bytes after 10, keeps the offsets even, because
        // the short "loca" stores their halves. The flags must cover each glyph, also those that
        // were added.
        if (kept[glyph]) layout.glyf.append(descriptions_[glyph]).append(-descriptions_[glyph].size() % 4, '\0');
        offsets.push_back(layout.glyf.size());
    }
    layout.hasLongLoca = hadLongLoca_ || layout.glyf.size() > largestShortLocaOffset;
    for (const std::uint32_t offset : offsets) {
        layout.hasLongLoca ? appendBigEndian(layout.loca, offset) : appendBigEndian(layout.loca, offset / 2, 2);
    }
    if (layout.glyf.empty()) layout.glyf.resize(4);  // an empty table counts as missing
    return layout;
}

void GlyphData::Layout::replaceIn(sfnt::Tables& tables) && {
    tables["glyf"] = std::move(glyf);
    tables["loca"] = std::move(loca);
    // The format in "head" has to match the width of the offsets just written.
    putBigEndian(tables["head"], sfnt::headLocaFormat, hasLongLoca, 2);
}

}  // namespace folioport::graphics
