#include "components/docxrenderer/text/glyphs/appendUsableText.h"

#include <utility>

#include <unicode/normalizer2.h>
#include <unicode/uchar.h>

#include "platform/text/utf8.h"

namespace folioport::docxrenderer {
namespace {

constexpr char32_t softHyphen = 0xAD;

bool isPresentationForm(char32_t character) {
    return (character >= 0xFB00 && character <= 0xFB06) || (character >= 0xFB50 && character <= 0xFDFF) ||
           (character >= 0xFE70 && character <= 0xFEFC);
}

// Fonts have one glyph for an ideograph and for the radical that looks like it.
bool isRadical(char32_t character) { return character >= 0x2F00 && character <= 0x2FD5; }

void appendLettersOf(std::string& text, char32_t form) {
    UErrorCode status = U_ZERO_ERROR;
    const icu::Normalizer2* normalizer = icu::Normalizer2::getNFKCInstance(status);
    if (U_FAILURE(status)) return appendUtf8(text, form);
    // The form of a vowel sign is that sign on a blank.
    normalizer->normalize(icu::UnicodeString(static_cast<UChar32>(form)), status).trim().toUTF8String(text);
}

// Symbol and OpenSymbol also have characters that mean themselves, as digits; the other fonts have none.
char32_t meaningOf(char32_t character, std::optional<SymbolFont> symbols) {
    const bool hasOthers = symbols == SymbolFont::symbol || symbols == SymbolFont::openSymbol;
    const bool isSign = symbols && (!hasOthers || character >= symbolArea);
    return isSign ? symbolToUnicode(*symbols, character) : character;
}

bool isUsable(char32_t character) {
    constexpr std::uint32_t useless = U_GC_CC_MASK | U_GC_CO_MASK | U_GC_CS_MASK;
    constexpr char32_t byteOrderMark = 0xFEFF;
    return !(U_GET_GC_MASK(character) & useless) && U_IS_UNICODE_CHAR(character) && character != replacementCharacter &&
           character != byteOrderMark && !u_hasBinaryProperty(character, UCHAR_BIDI_CONTROL);
}

}  // namespace

void appendUsableText(std::string& text, std::string_view cluster, std::optional<SymbolFont> symbols) {
    if (cluster.size() == 1 && cluster[0] >= ' ' && cluster[0] <= '~' && !symbols) return text.push_back(cluster[0]);

    const std::size_t start = text.size();
    bool hasBlank = false;
    while (!cluster.empty()) {
        const char32_t character = meaningOf(takeCharacter(cluster), symbols);
        if (character == '\t' || (u_isUWhiteSpace(character) && isUsable(character))) {
            hasBlank = true;
            continue;
        }
        if (!isUsable(character)) continue;
        if (std::exchange(hasBlank, false) && text.size() > start) text += ' ';
        if (isPresentationForm(character) || isRadical(character)) {
            appendLettersOf(text, character);
        } else {
            appendUtf8(text, character == softHyphen ? '-' : character);
        }
    }
    if (hasBlank && text.size() == start) text += ' ';
}

}  // namespace folioport::docxrenderer
