#include "components/docxrenderer/text/characterKinds.h"

#include <algorithm>

#include <unicode/uchar.h>
#include <unicode/uscript.h>

#include "platform/text/utf8.h"

namespace folioport::docxrenderer {
namespace {

constexpr char32_t endOfAscii = 0x80;

CharacterKind kindOfAscii(char character) {
    if ((character >= 'a' && character <= 'z') || (character >= 'A' && character <= 'Z')) return CharacterKind::letter;
    if (character >= '0' && character <= '9') return CharacterKind::digit;
    switch (character) {
        case ' ': return CharacterKind::blank;
        case '.': return CharacterKind::dot;
        case '-': return CharacterKind::hyphen;
        default: return CharacterKind::other;
    }
}

bool isEastAsianWide(char32_t character) {
    const int width = u_getIntPropertyValue(character, UCHAR_EAST_ASIAN_WIDTH);
    const bool isWide = width == U_EA_WIDE || width == U_EA_FULLWIDTH || width == U_EA_HALFWIDTH;
    return isWide && !u_hasBinaryProperty(character, UCHAR_EMOJI_PRESENTATION);
}

}  // namespace

CharacterKind kindOf(char32_t character) {
    if (character < endOfAscii) return kindOfAscii(static_cast<char>(character));
    if (u_isUWhiteSpace(character)) return CharacterKind::blank;
    if (character == U'·' || character == U'․' || character == U'…') return CharacterKind::dot;
    if (isEastAsianWide(character)) {
        UErrorCode status = U_ZERO_ERROR;
        const bool isHangul = uscript_getScript(character, &status) == USCRIPT_HANGUL;
        return isHangul ? CharacterKind::hangul : CharacterKind::chineseOrJapanese;
    }
    const UCharDirection direction = u_charDirection(character);
    if (direction == U_RIGHT_TO_LEFT || direction == U_RIGHT_TO_LEFT_ARABIC) return CharacterKind::rightToLeft;
    return u_isalpha(character) ? CharacterKind::letter : CharacterKind::other;
}

CharacterKind kindOf(std::string_view text) {
    return static_cast<unsigned char>(text[0]) < endOfAscii ? kindOfAscii(text[0]) : kindOf(takeCharacter(text));
}

bool isSentenceSign(std::string_view text) {
    constexpr std::string_view signs[] = {".", ",", ":", ";", "?", "!", "،", "؛", "؟"};
    return std::ranges::find(signs, text) != std::end(signs);
}

bool hasComplexScript(std::string_view text) {
    if (std::ranges::all_of(text, [](unsigned char byte) { return byte < endOfAscii; })) return false;
    while (!text.empty()) {
        const char32_t character = takeCharacter(text);
        if (u_isalpha(character) && u_getIntPropertyValue(character, UCHAR_INDIC_SYLLABIC_CATEGORY) != U_INSC_OTHER)
            return true;
    }
    return false;
}

}  // namespace folioport::docxrenderer
