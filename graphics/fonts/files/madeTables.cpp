/*
 * Builds the bytes of small sfnt tables from lists of 16-bit words, either to fill in for tables
 * that a font lacks or to rename and remap it. The tables carry no checksums of their own;
 * sfnt::assemble() adds those when it writes the file.
 */
#include "graphics/fonts/files/madeTables.h"

#include "platform/files/bigEndian.h"

namespace folioport::graphics::sfnt {
namespace {

/// These 16-bit words, and zeros up to `size`.
std::string words(std::initializer_list<std::size_t> values, std::size_t size = 0) {
    std::string bytes;
    for (const std::size_t value : values) appendBigEndian(bytes, value, 2);
    bytes.resize(std::max(size, bytes.size()));
    return bytes;
}

std::string cmapOfOneSubtable(std::size_t platform, std::size_t encoding, const std::string& subtable) {
    return words({0, 1, platform, encoding, 0, 12}) + subtable;
}

}  // namespace

Tables builtInTables() {
    // A single segment from code 0 to 0xFFFF with delta 0, so a code is its own glyph number. The
    // last four words of the 24 bytes are zeros from words().
    const std::string identity = words({4, 24, 0, 2, 2, 0, 0, /* end */ 0xFFFF}, 24);
    return {{"cmap", cmapOfOneSubtable(1, 0, identity)},
            {"name", words({0, 0, 6}, 8)},
            {"post", words({1, 0}, postHeaderSize)},
            {"OS/2", words({1, 1}, 86)}};
}

std::string nameTable(std::string_view fontName) {
    constexpr std::size_t longestName = 255, english = 0x0409;
    fontName = fontName.substr(0, longestName);
    // The strings start at 54: 6 bytes of header and four records of 12.
    std::string table = words({0, 4, 54}), strings;
    std::size_t nameId = 1;
    for (const std::string_view name : {fontName, std::string_view("Regular"), fontName, fontName}) {
        table += words({3, 1, english, nameId++, 2 * name.size(), strings.size()});
        for (const unsigned char letter : name) appendBigEndian(strings, letter, 2);
    }
    table += strings;
    return table.append(-table.size() % 4, '\0');
}

std::string symbolCmapTable(const CFontFileTrueType::CodeMap& codeMap) {
    std::string subtable = words({4, 544, 0, 4, 4, 1, 0, /* ends */ 0xFF, 0xFFFF, 0, /* starts */ 0, 0xFFFF,
                                  /* deltas */ 0, 1, /* range offsets */ 4, 0});
    // The 32 bytes above and 256 glyphs of 2 bytes make the 544 that the subtable states, so the
    // map has to hold 256 entries.
    for (const std::uint16_t glyph : codeMap) appendBigEndian(subtable, glyph, 2);
    return cmapOfOneSubtable(3, 0, subtable);
}

}  // namespace folioport::graphics::sfnt
