/*
 * Maps the byte codes of a simple font to glyphs of its TrueType program. The constructor lists
 * pairs of a cmap subtable and a kind of key, in order of preference, and leaves out subtables
 * that the program lacks. glyphOf() tries the first pair, then the glyph's name, then the whole
 * list, and glyphBy() does each single lookup. Glyph 0 means a miss throughout, which is what lets
 * the search go on.
 */
#include "components/pdfreader/fonts/glyphs/TrueTypeCodes.h"

#include "components/pdfreader/fonts/Gr8BitFont.h"
#include "components/pdfreader/settings/EngineSettings.h"
#include "graphics/fonts/files/CFontFileTrueType.h"
#include "platform/text/symbolFonts.h"

namespace folioport::pdfreader {
namespace {

/// The last subtable of each sort, and the first of all; -1 where there is none.
struct CmapSubtables {
    int unicode = -1, macRoman = -1, symbol = -1, first = -1;

    explicit CmapSubtables(const graphics::CFontFileTrueType& program) {
        constexpr int unicodePlatform = 0, macintosh = 1, windows = 3, variationSequences = 14;
        for (int index = 0; index < program.cmapCount(); ++index) {
            const auto& cmap = program.cmaps()[index];
            // Variation sequences map no single codes, so they mustn't become even the first
            // subtable.
            if (cmap.format == variationSequences) continue;
            if (first < 0) first = index;
            if (cmap.platform == unicodePlatform || (cmap.platform == windows && cmap.encoding == 1)) unicode = index;
            if (cmap.platform == macintosh && cmap.encoding == 0) macRoman = index;
            if (cmap.platform == windows && cmap.encoding == 0) symbol = index;
        }
    }
};

}  // namespace

TrueTypeCodes::TrueTypeCodes(const Gr8BitFont& font, const graphics::CFontFileTrueType& program)
    : font_(font), program_(program) {
    const CmapSubtables subtables(program);
    const auto add = [&](int subtable, Key key) {
        if (subtable >= 0) ways_.push_back({subtable, key});
    };
    // A given encoding puts lookups by name ahead of those by raw code. A symbolic font without a
    // MacRoman base gets its MacRoman names only near the end of the list.
    if (font.encoding().isGiven) {
        if (font.encoding().hasMacRomanBase) add(subtables.macRoman, Key::macRomanName);
        add(subtables.unicode, Key::unicode);
        if (!font.isSymbolic()) add(subtables.macRoman, Key::macRomanName);
    }
    // These follow for every font. A pair may be listed twice, which merely repeats a lookup that
    // missed.
    add(subtables.symbol, Key::code);
    add(subtables.macRoman, Key::code);
    add(subtables.first, Key::code);
    add(subtables.unicode, Key::unicode);
    add(subtables.macRoman, Key::macRomanName);
    add(subtables.unicode, Key::code);
}

std::uint16_t TrueTypeCodes::glyphOf(std::uint8_t code) const {
    if (!ways_.empty()) {
        if (const std::uint16_t glyph = glyphBy(ways_.front(), code)) return glyph;
    }
    if (const std::string_view name = font_.encodingName(code); !name.empty()) {
        if (const std::uint16_t glyph = program_.glyphForName(name)) return glyph;
    }
    for (const Way way : ways_) {
        if (const std::uint16_t glyph = glyphBy(way, code)) return glyph;
    }
    // With no subtable to ask, the code itself serves as the glyph number: code 65 gives glyph 65.
    return ways_.empty() ? code : 0;
}

std::uint16_t TrueTypeCodes::glyphBy(Way way, std::uint8_t code) const {
    const auto glyphFor = [&](std::uint32_t key) { return program_.glyphForCode(way.subtable, key); };
    if (way.key == Key::code) {
        const std::uint16_t glyph = glyphFor(code);
        // Symbol subtables often hold their codes shifted by symbolArea, so the shifted code is
        // tried when the plain one misses.
        return glyph ? glyph : glyphFor(symbolArea + code);
    }
    if (way.key == Key::macRomanName) {
        const std::uint8_t macRomanCode = EngineSettings::macRomanCodeForGlyphName(font_.encodingName(code));
        return macRomanCode ? glyphFor(macRomanCode) : 0;
    }
    std::u32string text = font_.textOfName(code);
    if (text.empty()) text = font_.toUnicode(code);
    // Only the first character can be looked up, so a code that means several finds the glyph of
    // the first.
    return text.empty() ? 0 : glyphFor(text[0]);
}

}  // namespace folioport::pdfreader
