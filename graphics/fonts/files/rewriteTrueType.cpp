/*
 * Produces a font file from a parsed TrueType font, mended and, if asked, renamed, remapped or cut
 * to a subset. rewriteTrueType returns the bytes as they are if nothing is to change and the
 * tables pass the checks. Otherwise copyOfTables gathers what can be kept, later steps replace
 * glyphs, metrics, name and code map among those tables, and sfnt::assemble writes them out.
 * Glyphs keep their numbers, even in a subset.
 */
#include "graphics/fonts/files/rewriteTrueType.h"

#include <algorithm>

#include "graphics/fonts/files/GlyphData.h"
#include "graphics/fonts/files/madeTables.h"
#include "platform/files/bigEndian.h"

namespace folioport::graphics {
namespace {

constexpr std::string_view tablesForViewers[] = {"CFF ", "OS/2", "cmap", "cvt ", "fpgm", "glyf", "head",
                                                 "hhea", "hmtx", "loca", "maxp", "post", "prep"};
constexpr std::pair<const char*, std::size_t> headerTableSizes[] = {
    {"head", sfnt::headSize}, {"hhea", sfnt::hheaSize}, {"maxp", sfnt::maxpMinimumSize}};

/// A directory can name the same bytes thousands of times.
bool hasInflatedDirectory(const CFontFileTrueType& font) {
    std::size_t total = 0;
    for (const auto& table : font.tables()) total += table.length;
    // Some sharing is let through: in a file of 1,000 bytes the tables may add up to 2,000 bytes,
    // but not to 2,001.
    return total > 2 * font.bytes().size();
}

/// "cmap" up to the end of its last subtable, which careless tools leave outside of it.
std::string_view wholeCmap(const CFontFileTrueType& font) {
    if (font.cmaps().empty()) return {};
    const CFontFileTrueType::TableEntry& table = *font.findTable("cmap");
    std::int64_t length = table.length;
    // With the table at 100 and 20 bytes long, a subtable at 112 of 24 bytes stretches it to 36.
    for (const auto& cmap : font.cmaps()) length = std::max(length, cmap.offset + cmap.length - table.offset);
    return font.bytes().substr(table.offset, length);
}

int headerField(const CFontFileTrueType& font, std::string_view tag, int field) {
    return bigEndianAt(font.tableBytes(tag), field, 2);
}

// Fewer metrics than glyphs count as wrong too, though the format lets trailing glyphs share the
// last advance; "hmtx" is then written with a full entry for each glyph.
bool hasWrongCounts(const CFontFileTrueType& font) {
    return headerField(font, "hhea", sfnt::hheaMetricCount) < font.glyphCount() ||
           headerField(font, "maxp", sfnt::maxpGlyphCount) != font.glyphCount();
}

bool hasSoundTables(const CFontFileTrueType& font) {
    const auto isEmpty = [](const CFontFileTrueType::TableEntry& table) { return table.length == 0; };
    const auto isThere = [&](const auto& table) { return font.findTable(table.first) != nullptr; };
    return font.hasSoundDirectory() && std::ranges::none_of(font.tables(), isEmpty) &&
           std::ranges::all_of(sfnt::builtInTables(), isThere) &&
           wholeCmap(font).size() == font.tableBytes("cmap").size() && !hasWrongCounts(font);
}

void replaceMetricTables(sfnt::Tables& tables, const CFontFileTrueType& font, const std::vector<bool>& kept) {
    std::string& metrics = tables["hmtx"] = std::string(4 * font.glyphCount(), '\0');
    for (int glyph = 0; glyph < font.glyphCount(); ++glyph) {
        // Glyphs that are left out keep their zeros, so the entry of glyph n stays at byte 4n.
        if (!kept[glyph]) continue;
        putBigEndian(metrics, 4 * glyph, font.advance(glyph), 2);
        putBigEndian(metrics, 4 * glyph + 2, font.leftSideBearing(glyph), 2);
    }
    putBigEndian(tables["hhea"], sfnt::hheaMetricCount, font.glyphCount(), 2);
    putBigEndian(tables["maxp"], sfnt::maxpGlyphCount, font.glyphCount(), 2);
}

void removePostNames(std::string& post) {
    constexpr std::uint32_t versionWithoutNames = 0x00030000;
    post.resize(sfnt::postHeaderSize);
    putBigEndian(post, 0, versionWithoutNames);
}

}  // namespace

sfnt::Tables copyOfTables(const CFontFileTrueType& font, bool forSubset) {
    const bool takesAll = !forSubset && !hasInflatedDirectory(font);
    const std::string_view cmap = wholeCmap(font);
    sfnt::Tables tables;
    for (const auto& [tag, offset, length] : font.tables()) {
        const bool isWanted = takesAll || std::ranges::count(tablesForViewers, tag) > 0;
        const bool isMadeAnew = forSubset && (tag == "glyf" || tag == "loca" || tag == "hmtx");
        const std::string_view bytes = tag == "cmap" ? cmap : font.bytes().substr(offset, length);
        // try_emplace keeps the first table when the directory lists a tag twice.
        if (isWanted && !isMadeAnew && !bytes.empty()) tables.try_emplace(std::string(tag), bytes);
    }
    for (const auto& [tag, size] : headerTableSizes) {
        std::string& header = tables[tag];
        if (header.size() >= size) continue;
        // A header cut short is read again from its offset, past the length that the directory
        // gives, and zeros fill what the file itself lacks. The callers write counts into "hhea"
        // and "maxp" and rely on the full size.
        header = font.bytes().substr(font.findTable(tag)->offset, size);
        header.resize(size);
    }
    return tables;
}

std::string rewriteTrueType(const CFontFileTrueType& font, const TrueTypeChanges& changes) {
    const GlyphData glyphData(font);
    const bool isSubset = changes.glyphs.has_value();
    const bool isChanged = isSubset || changes.fontName || changes.codeMap || font.isCollection();
    if (!isChanged && !glyphData.wasDisordered() && hasSoundTables(font)) return std::string(font.bytes());

    sfnt::Tables tables = copyOfTables(font, isSubset);
    const std::vector<bool> kept =
        isSubset ? glyphData.closureOf(*changes.glyphs) : std::vector(font.glyphCount(), true);
    // For a subset copyOfTables has left out "glyf" and "hmtx", so both conditions hold and these
    // tables are made from the kept glyphs.
    if (!tables.contains("glyf") || glyphData.wasDisordered()) glyphData.layOut(kept).replaceIn(tables);
    if (!tables.contains("hmtx") || hasWrongCounts(font)) replaceMetricTables(tables, font, kept);
    if (changes.fontName) tables["name"] = sfnt::nameTable(*changes.fontName);
    if (changes.codeMap) tables["cmap"] = sfnt::symbolCmapTable(*changes.codeMap);
    // merge() adds just the tags that are still lacking and leaves the font's own tables alone.
    tables.merge(sfnt::builtInTables());
    if (isSubset) removePostNames(tables["post"]);
    return sfnt::assemble(sfnt::trueTypeVersion, std::move(tables));
}

}  // namespace folioport::graphics
