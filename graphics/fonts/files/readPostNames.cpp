/*
 * Turns a "post" table into a map from glyph name to glyph number. The version at its start picks
 * the way: the standard order as it stands, indices into the standard names and the table's own
 * strings, or a signed shift for each glyph. Glyphs are entered in rising order, so a later one
 * replaces an earlier one of the same name. A version that isn't listed gives an empty map.
 */
#include "graphics/fonts/files/readPostNames.h"

#include <algorithm>
#include <vector>

#include "graphics/fonts/files/CFontFileBase.h"
#include "graphics/fonts/files/sfnt.h"
#include "graphics/fonts/tables/glyphNames.h"

namespace folioport::graphics {
namespace {

using PostNames = std::unordered_map<std::string_view, std::uint16_t>;

enum PostVersion : std::uint32_t { standardOrder = 0x00010000, ownNames = 0x00020000, movedOrder = 0x00028000 };

constexpr int postGlyphRecords = sfnt::postHeaderSize + 2;

/// The standard names as the first TrueType fonts had them.
std::vector<std::string_view> standardPostNames() {
    constexpr std::pair<int, std::string_view> olderNames[] = {
        {1, "null"},      {2, "CR"},          {151, "mu1"},       {159, "Ohm"},  {168, "increment"},
        {172, "nbspace"}, {210, "applelogo"}, {218, "overscore"}, {250, "Idot"}, {257, "dmacron"}};
    std::vector names(macintoshGlyphNames().begin(), macintoshGlyphNames().end());
    for (const auto& [index, name] : olderNames) names[index] = name;
    return names;
}

// Stops quietly at a string that the end cuts off: a length of 5 needs 6 bytes with its own. Empty
// strings are kept, since the indices count them too.
void appendPascalStrings(std::vector<std::string_view>& strings, std::string_view bytes) {
    while (!bytes.empty()) {
        const std::size_t length = static_cast<unsigned char>(bytes.front());
        if (length >= bytes.size()) return;
        strings.push_back(bytes.substr(1, length));
        bytes.remove_prefix(1 + length);
    }
}

PostNames readOwnPostNames(const CFontFileBase& post, int glyphCount, std::vector<std::string_view> names) {
    bool ok = true;
    const int count = post.readUInt16(sfnt::postHeaderSize, ok);
    // Checked once for all records, so that the reads in the loop stay inside the table.
    if (!post.isRangeInFile(postGlyphRecords, 2 * count)) return {};
    // The table's own strings go behind the standard names, so that one list serves the indices of
    // both.
    appendPascalStrings(names, post.bytes().substr(postGlyphRecords + 2 * count));

    PostNames glyphs;
    for (int glyph = 0; glyph < std::min(count, glyphCount); ++glyph) {
        const std::size_t index = post.readUInt16(postGlyphRecords + 2 * glyph, ok);
        if (index >= names.size()) return {};
        glyphs[names[index]] = glyph;
    }
    return glyphs;
}

PostNames readMovedPostNames(const CFontFileBase& post, int glyphCount, const std::vector<std::string_view>& names) {
    bool ok = true;
    PostNames glyphs;
    for (int glyph = 0; glyph < glyphCount; ++glyph) {
        // Glyph 5 with a shift of -2 takes standard name 3. A result outside the list leaves the
        // glyph without a name.
        const int index = glyph + post.readInt8(postGlyphRecords + glyph, ok);
        if (index >= 0 && index < std::ssize(names)) glyphs[names[index]] = glyph;
    }
    return ok ? glyphs : PostNames();
}

}  // namespace

PostNames readPostNames(std::string_view bytes, int glyphCount) {
    const CFontFileBase post(bytes);
    const std::vector<std::string_view> names = standardPostNames();
    bool ok = true;
    PostNames glyphs;
    switch (post.readUInt32(0, ok)) {
        case standardOrder:
            for (std::size_t glyph = 0; glyph < names.size(); ++glyph) glyphs[names[glyph]] = glyph;
            break;
        case ownNames: return readOwnPostNames(post, glyphCount, names);
        case movedOrder: return readMovedPostNames(post, glyphCount, names);
    }
    return glyphs;
}

}  // namespace folioport::graphics
