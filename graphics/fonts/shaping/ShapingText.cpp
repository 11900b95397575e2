#include "graphics/fonts/shaping/ShapingText.h"

#include "graphics/fonts/faces/Face.h"
#include "platform/text/utf8.h"

namespace folioport::graphics {
namespace {

constexpr char32_t zeroWidthSpace = 0x200B;
constexpr char32_t variationSelector = 0xFE0F;  // shows nothing either, and belongs to the character before it

constexpr std::pair<char32_t, char32_t> invisibleRanges[] = {
    {0x00AD, 0x00AD}, {0x034F, 0x034F}, {0x061C, 0x061C}, {0x180B, 0x180E}, {0x200B, 0x200F},
    {0x202A, 0x202E}, {0x2060, 0x206F}, {0xFE00, 0xFE0F}, {0xFEFF, 0xFEFF}, {0xE0000, 0xE0FFF},
};

bool isSkinTone(char32_t character) { return character >= 0x1F3FB && character <= 0x1F3FF; }

// In the symbol area a byte is never taken for a control character.
std::optional<char32_t> symbolCode(const Font& font, char32_t character) {
    if (!Face::of(*font.file).isSymbolic()) return std::nullopt;
    auto byte = symbolByte(character);
    if (!byte && font.symbols) byte = unicodeToSymbol(*font.symbols, character);
    if (!byte) return std::nullopt;
    return symbolArea + *byte;
}

// A sign that its font lacks is most likely one of Symbol.
std::optional<SymbolFont> symbolsOf(const Font& font, char32_t character) {
    if (font.symbols || character < symbolArea || !symbolByte(character)) return font.symbols;
    return Face::of(*font.file).glyphOf(character) == 0 ? std::optional(SymbolFont::symbol) : std::nullopt;
}

}  // namespace

ShapingText::ShapingText(const Font& font, std::string_view text) {
    meaning.reserve(text.size());
    codes.reserve(text.size());
    while (!text.empty()) {
        const char32_t character = takeCharacter(text);
        const std::optional<SymbolFont> symbols = symbolsOf(font, character);
        meaning += symbols ? symbolToUnicode(*symbols, character) : character;
        const bool isUnknownSign = symbols && meaning.back() >= symbolArea && symbolByte(meaning.back());
        // Most of them stand before the items of lists.
        codes += symbolCode(font, character).value_or(isUnknownSign ? U'•' : plainCode(codes.size()));
    }
}

// Without colours, a tone would stand as a square beside the sign that has it.
char32_t ShapingText::plainCode(std::size_t place) const {
    constexpr char32_t firstWithTone = U'☝';
    const char32_t character = meaning[place];
    if (character == '\t') return ' ';
    const bool isControl = character < ' ' || (character >= 0x7F && character < 0xA0);
    const bool isSeparator = character == 0x2028 || character == 0x2029;
    const bool isToneOfSign =
        isSkinTone(character) && place > 0 && meaning[place - 1] >= firstWithTone && !isSkinTone(meaning[place - 1]);
    if (isToneOfSign) return variationSelector;
    return isControl || isSeparator ? zeroWidthSpace : character;
}

bool isInvisible(char32_t character) {
    for (const auto& [first, last] : invisibleRanges) {
        if (character <= last) return character >= first;
    }
    return false;
}

}  // namespace folioport::graphics
