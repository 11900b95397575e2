#pragma once

#include "tests/graphics/fontfiles/MadeFont.h"

namespace folioport::graphics {

/// Numbers of three bytes each, for dictionaries and glyphs alike.
inline std::string cffNumbers(const std::vector<int>& values) {
    std::string bytes;
    for (const int value : values) bytes += '\x1C' + words({value});
    return bytes;
}

inline std::string cffIndex(const std::vector<std::string>& items) {
    std::string index = words({static_cast<int>(items.size())}), data;
    if (items.empty()) return index;
    index += '\2' + words({1});
    for (const std::string& item : items) index += words({static_cast<int>((data += item).size() + 1)});
    return index + data;
}

/// A glyph with the points (0, 0), (side, 0) and (side, side).
inline std::string cffTriangle(int side) { return cffNumbers({0}) + '\x16' + cffNumbers({side, side}) + "\x06\x0E"; }

/// The least CFF font; its glyphs are 500 wide.
struct MadeCff {
    /// Its glyphs 1 and 2 have the CIDs 5 and 3, and are triangles of 100 and 200 units.
    static MadeCff cidKeyed() {
        return {.glyphs = {"\x0E", cffTriangle(100), cffTriangle(200)},
                .strings = {"Adobe", "Identity"},
                .topEntries = cffNumbers({391, 392, 0}) + "\x0C\x1E",
                .charset = '\0' + words({5, 3}),
                .dictionaryOfGlyphs = std::string(4, '\0')};
    }

    std::string bytes() const {
        std::string tail;
        return headFor(headFor(0, tail).size(), tail).append(tail);
    }

    std::string inOpenType() const {
        sfnt::Tables tables = MadeFont::of(std::vector<std::string>(glyphs.size())).tables;
        tables.erase("glyf");
        tables.erase("loca");
        tables["CFF "] = bytes();
        return sfnt::assemble(sfnt::cffVersion, tables);
    }

    /// What has offsets goes into `tail`, which lies at `start`.
    std::string headFor(int start, std::string& tail) const {
        tail.clear();
        const auto place = [&](const std::string& table) {
            return cffNumbers({start + int((tail += table).size() - table.size())});
        };
        std::string top = topEntries + place(cffIndex(glyphs)) + '\x11',
                    hints = privateEntries + cffNumbers({500}) + '\x14';
        if (!charset.empty()) top += place(charset) + '\x0F';
        if (!encoding.empty()) top += place(encoding) + '\x10';
        hints += cffNumbers({int(hints.size()) + 4}) + '\x13';
        const std::string toHints = cffNumbers({int(hints.size())}) + place(hints + cffIndex(subroutines)) + '\x12';
        if (dictionaryOfGlyphs.empty()) {
            top += toHints;
        } else {
            top += place(dictionaryOfGlyphs) + "\x0C\x25";
            top += place(cffIndex({toHints, toHints})) + "\x0C\x24";
        }
        return std::string("\1\0\4\2", 4) + cffIndex({"Made"}) + cffIndex({top}) + cffIndex(strings) +
               cffIndex(globalSubroutines);
    }

    std::vector<std::string> glyphs;
    std::vector<std::string> strings;
    std::string topEntries;
    std::string privateEntries;
    std::string charset;  // these three as they stand in the file, if they do
    std::string encoding;
    std::string dictionaryOfGlyphs;
    std::vector<std::string> subroutines;
    std::vector<std::string> globalSubroutines;
};

}  // namespace folioport::graphics
