/*
 * Finds the glyph of a character code in a "cmap" subtable, reading the fields straight from the
 * file. glyphInCmap picks the lookup by format and knows 0, 4, 6 and 12; other formats give glyph
 * 0, the same answer as for an unmapped code. The lookups share one success flag, which is checked
 * once at the end, so they may go on computing with a failed read.
 */
#include "graphics/fonts/files/cmapFormats.h"

#include <algorithm>
#include <ranges>

namespace folioport::graphics {
namespace {

/// The first of `count` sorted ranges that doesn't end before the code; `count` when all do.
std::int64_t cmapRangeOf(std::uint32_t code, std::uint32_t count, auto lastCodeOf) {
    // A binary search over the indexes reads only the ranges it visits. It relies on last codes
    // that ascend.
    const auto indexes = std::views::iota(std::uint32_t{0}, count);
    return std::ranges::lower_bound(indexes, code, {}, lastCodeOf) - indexes.begin();
}

std::uint16_t glyphInByteTable(const CFontFileBase& file, std::int64_t start, std::uint32_t length, std::uint32_t code,
                               bool& ok) {
    // The glyph numbers follow a header of 6 bytes, so code 65 is at byte 71.
    const std::int64_t position = 6 + std::int64_t{code};
    return position < length ? file.readUInt8(start + position, ok) : 0;
}

std::uint16_t glyphInSegments(const CFontFileBase& file, std::int64_t start, std::uint32_t code, bool& ok) {
    const int count = file.readUInt16(start + 6, ok) / 2;
    const std::int64_t ends = start + 14;
    const std::int64_t segment =
        cmapRangeOf(code, count, [&](auto index) -> std::uint32_t { return file.readUInt16(ends + 2 * index, ok); });
    if (segment == count) return 0;

    // Four arrays of one 16-bit field per segment follow each other, with 2 spare bytes after the
    // first. With 3 segments, the fields of segment 1 are at 24, 30 and 36 from the start.
    const std::int64_t firstField = ends + 2 + 2 * count + 2 * segment;
    const std::int64_t deltaField = firstField + 2 * count;
    const std::int64_t rangeField = deltaField + 2 * count;
    const std::uint16_t first = file.readUInt16(firstField, ok);
    const std::uint16_t delta = file.readUInt16(deltaField, ok);
    const std::uint16_t rangeOffset = file.readUInt16(rangeField, ok);
    if (code < first) return 0;
    // The sum wraps at 16 bits, which lets a delta lower the code: 0x41 + 0xFFE0 gives glyph 0x21.
    if (rangeOffset == 0) return code + delta;
    // The offset counts from its own field. An offset of 4 and the fourth code of the segment lead
    // 4 + 6 = 10 bytes past it.
    const std::uint16_t glyph = file.readUInt16(rangeField + rangeOffset + 2 * (code - first), ok);
    return glyph == 0 ? 0 : glyph + delta;
}

std::uint16_t glyphInTrimmedTable(const CFontFileBase& file, std::int64_t start, std::uint32_t code, bool& ok) {
    const std::uint16_t first = file.readUInt16(start + 6, ok);
    const std::uint16_t count = file.readUInt16(start + 8, ok);
    // The first test must come first, since the unsigned difference would wrap for a lower code.
    return code >= first && code - first < count ? file.readUInt16(start + 10 + 2 * (code - first), ok) : 0;
}

std::uint16_t glyphInGroups(const CFontFileBase& file, std::int64_t start, std::uint32_t code, bool& ok) {
    const std::uint32_t count = file.readUInt32(start + 12, ok);
    const auto groupAt = [&](std::int64_t index) { return start + 16 + 12 * index; };
    const std::int64_t group =
        cmapRangeOf(code, count, [&](auto index) { return file.readUInt32(groupAt(index) + 4, ok); });
    if (group == count) return 0;
    const std::uint32_t first = file.readUInt32(groupAt(group), ok);
    const std::int64_t glyph = std::int64_t{file.readUInt32(groupAt(group) + 8, ok)} + code - first;
    // The search looks only at last codes, so a code in a gap before the group is refused here. In
    // a group from code 0x1F600 with glyph 500, 0x1F603 has glyph 503.
    return code >= first && glyph <= UINT16_MAX ? glyph : 0;
}

}  // namespace

std::uint32_t cmapSubtableLength(const CFontFileBase& file, std::int64_t offset, bool& ok) {
    // The formats differ in where the length lies and whether it takes 2 or 4 bytes.
    switch (file.readUInt16(offset, ok)) {
        case 8:
        case 10:
        case 12:
        case 13: return file.readUInt32(offset + 4, ok);
        case 14: return file.readUInt32(offset + 2, ok);
        default: return file.readUInt16(offset + 2, ok);
    }
}

std::uint16_t glyphInCmap(const CFontFileBase& file, const CFontFileTrueType::CmapEntry& cmap, std::uint32_t code) {
    bool ok = true;
    std::uint16_t glyph = 0;
    switch (cmap.format) {
        case 0: glyph = glyphInByteTable(file, cmap.offset, cmap.length, code, ok); break;
        case 4: glyph = glyphInSegments(file, cmap.offset, code, ok); break;
        case 6: glyph = glyphInTrimmedTable(file, cmap.offset, code, ok); break;
        case 12: glyph = glyphInGroups(file, cmap.offset, code, ok); break;
    }
    return ok ? glyph : 0;
}

}  // namespace folioport::graphics
