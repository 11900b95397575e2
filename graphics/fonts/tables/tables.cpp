#include <algorithm>
#include <charconv>
#include <cstdint>
#include <functional>

#include "graphics/fonts/tables/StandardFont.h"
#include "graphics/fonts/tables/encodings.h"
#include "graphics/fonts/tables/glyphNames.h"

namespace folioport::graphics {

struct NamedGlyph {
    std::uint32_t nameStart;  // in glyphNameText
    std::uint16_t nameLength;
    char16_t character;
};

struct NamedEncoding {
    std::string_view name;
    Encoding encoding;
};

#include "fontTables.inc"  // made by makeTables.py

namespace {

template <class Row, std::size_t size>
const Row* findTableRow(const Row (&sortedRows)[size], const auto& key, auto keyOf) {
    const Row* row = std::ranges::lower_bound(sortedRows, key, {}, keyOf);
    return row != std::end(sortedRows) && std::invoke(keyOf, *row) == key ? row : nullptr;
}

std::string_view nameOfGlyph(const NamedGlyph& glyph) { return {glyphNameText + glyph.nameStart, glyph.nameLength}; }

char32_t characterOfDigits(std::string_view digits) {
    if (digits.find_first_not_of("0123456789ABCDEF") != std::string_view::npos) return 0;
    std::uint32_t number = 0;
    std::from_chars(digits.data(), digits.data() + digits.size(), number, 16);
    const bool isSurrogate = number >= 0xD800 && number <= 0xDFFF;
    return isSurrogate || number > 0x10FFFF ? 0 : number;
}

std::u32string textOfComponent(std::string_view name, bool inZapfDingbats) {
    constexpr std::string_view prefix = "uni";
    constexpr std::size_t digits = 4;
    if (const char32_t dingbat = inZapfDingbats ? dingbatNameToUnicode(name) : 0) return {dingbat};
    if (const char32_t character = GlyphNameToUnicode(name)) return {character};
    if (!name.starts_with(prefix) || name.size() % digits != prefix.size()) return {};
    std::u32string text;
    for (std::size_t at = prefix.size(); at < name.size(); at += digits)
        text += characterOfDigits(name.substr(at, digits));
    return text.find(U'\0') == text.npos ? text : std::u32string();
}

}  // namespace

char32_t GlyphNameToUnicode(std::string_view name) {
    if (const NamedGlyph* glyph = findTableRow(glyphsByName, name, nameOfGlyph)) return glyph->character;
    if (name.starts_with("uni") && name.size() == 7) return characterOfDigits(name.substr(3));
    if (name.starts_with('u') && name.size() >= 5 && name.size() <= 7) return characterOfDigits(name.substr(1));
    return 0;
}

char32_t dingbatNameToUnicode(std::string_view name) {
    const NamedGlyph* glyph = findTableRow(dingbatsByName, name, nameOfGlyph);
    return glyph ? glyph->character : 0;
}

std::string_view unicodeToDingbatName(char32_t character) {
    const NamedGlyph* glyph = std::ranges::find(dingbatsByName, character, &NamedGlyph::character);
    return glyph != std::end(dingbatsByName) ? nameOfGlyph(*glyph) : undefinedGlyphName;
}

std::u32string glyphNameToText(std::string_view name, bool inZapfDingbats) {
    if (name.size() == 1 && name[0] >= '!' && name[0] <= '~' && name[0] != '[') return {static_cast<char32_t>(name[0])};
    std::u32string text;
    for (name = name.substr(0, name.find('.')); !name.empty();) {
        const std::string_view component = name.substr(0, name.find('_'));
        text += textOfComponent(component, inZapfDingbats);
        name.remove_prefix(std::min(component.size() + 1, name.size()));
    }
    return text;
}

std::string_view UnicodeToGlyphName(char32_t character) {
    const auto characterOf = [](const NamedGlyph& glyph) -> char32_t { return glyph.character; };
    const NamedGlyph* glyph = findTableRow(glyphsByCharacter, character, characterOf);
    return glyph ? nameOfGlyph(*glyph) : undefinedGlyphName;
}

std::span<const std::string_view> macintoshGlyphNames() { return macintoshGlyphNameRows; }

const Encoding* findCodePage(std::string_view name) {
    const NamedEncoding* page = findTableRow(codePages, name, &NamedEncoding::name);
    return page ? &page->encoding : nullptr;
}

const StandardFont* findStandardFont(std::string_view name) {
    return findTableRow(standardFonts, name, &StandardFont::name);
}

}  // namespace folioport::graphics
