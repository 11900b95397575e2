#include "components/layout/text/BreakPoints.h"

#include <unicode/ubrk.h>
#include <unicode/utext.h>

#include "platform/object/Failure.h"
#include "platform/text/utf8.h"

namespace folioport::layout {
namespace {

bool isEastAsianLetter(char32_t c) {
    return (c >= 0x2E80 && c < 0xA000) || (c >= 0xAC00 && c < 0xD7A4) || (c >= 0xF900 && c < 0xFB00) ||
           (c >= 0xFF00 && c < 0xFFF0) || (c >= 0x20000 && c < 0x40000);
}

bool isHangul(char32_t c) { return c >= 0xAC00 && c < 0xD7A4; }

/// Those, and the scripts from Thai to Khmer.
bool breaksWithoutBlanks(char32_t c) {
    return c >= 0xE00 && (c < 0x10A0 || (c >= 0x1780 && c < 0x1800) || isEastAsianLetter(c));
}

bool isBreakingBlank(char32_t c) { return c == ' ' || (c >= 0x2000 && c <= 0x200B && c != 0x2007) || c == 0x3000; }
bool isDash(char32_t c) { return c == '-' || c == 0x2010 || (c >= 0x2012 && c <= 0x2014); }
bool closesWord(char32_t c) {
    return std::u32string_view(U")]}.,;:!?\"'\u2019\u201D\u00A0").find(c) != std::u32string_view::npos;
}

bool mayBreakBetween(char32_t before, std::uint8_t marksBefore, char32_t after) {
    if (isBreakingBlank(after) || after == 0x2028 || after == 0x2060) return false;
    if (isBreakingBlank(before) || before == 0x2028 || before == 0xFFFC || after == 0xFFFC) return true;
    return isDash(before) && !(marksBefore & ParagraphText::fixedHyphen) && !isDash(after) && !closesWord(after);
}

/// Korean words end at blanks, those in other East Asian scripts anywhere.
bool isInKoreanWord(char32_t before, char32_t after) {
    const auto isOtherLetter = [](char32_t c) { return isEastAsianLetter(c) && !isHangul(c); };
    return (isHangul(before) || isHangul(after)) && !isBreakingBlank(before) && !isOtherLetter(before) &&
           !isOtherLetter(after);
}

char32_t characterBefore(std::string_view text, std::size_t place) {
    while (place > 1 && (text[place - 1] & 0xC0) == 0x80) --place;
    text.remove_prefix(place - 1);
    return takeCharacter(text);
}

}  // namespace

bool hasEastAsianLetters(std::string_view text) {
    while (!text.empty()) {
        if (isEastAsianLetter(takeCharacter(text))) return true;
    }
    return false;
}

void BreakPoints::mark(ParagraphText& all) {
    bool needsIcu = false;
    char32_t before = 0;
    for (std::string_view rest = all.text; !rest.empty();) {
        const std::size_t place = all.text.size() - rest.size();
        const char32_t character = takeCharacter(rest);
        needsIcu = needsIcu || breaksWithoutBlanks(character);
        if (place > 0 && mayBreakBetween(before, all.marks[place - 1], character))
            all.marks[place] |= ParagraphText::breakBefore;
        before = character;
    }
    if (!needsIcu) return;
    all.hasEastAsianLetters = hasEastAsianLetters(all.text);
    markByIcu(all);
}

/// Only beside the scripts that need it: so never after "/" in an address.
void BreakPoints::markByIcu(ParagraphText& all) {
    UErrorCode error = U_ZERO_ERROR;
    if (!iterator_) iterator_ = {ubrk_open(UBRK_LINE, "@lb=strict", nullptr, 0, &error), ubrk_close};
    UText text = UTEXT_INITIALIZER;
    utext_openUTF8(&text, all.text.data(), std::ssize(all.text), &error);
    ubrk_setUText(iterator_.get(), &text, &error);
    utext_close(&text);
    if (U_FAILURE(error)) throw Failure(errorUnexpected, "the rules for breaking lines can't be loaded");

    for (std::int32_t place; (place = ubrk_next(iterator_.get())) != UBRK_DONE && place < std::ssize(all.text);) {
        std::string_view rest = std::string_view(all.text).substr(place);
        const char32_t before = characterBefore(all.text, place), after = takeCharacter(rest);
        if (all.keepsKoreanWords && isInKoreanWord(before, after)) continue;
        if (breaksWithoutBlanks(before) || breaksWithoutBlanks(after)) all.marks[place] |= ParagraphText::breakBefore;
    }
}

}  // namespace folioport::layout
