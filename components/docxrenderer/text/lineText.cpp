#include "components/docxrenderer/text/lineText.h"

#include <unicode/uchar.h>
#include <unicode/utf8.h>

#include "platform/text/utf8.h"

namespace folioport::docxrenderer {

std::string textOf(const Line& line) {
    std::string text;
    for (const Segment& segment : line.segments) {
        if (!text.empty()) text += ' ';
        for (const Run& run : segment.runs) text += run.text;
    }
    return text;
}

std::string textWithEnd(const Line& line) { return textOf(line) + (line.endsWithBlank ? " " : ""); }

bool beginsInsideSentence(std::string_view text) {
    const char32_t first = firstCharacterOf(text);
    return u_isalpha(first) && !u_isupper(first);
}

bool beginsSmall(std::string_view text) { return u_islower(firstCharacterOf(text)); }

bool isAddress(std::string_view text) {
    return text.starts_with("www.") || text.starts_with("http") || text.find('@') != text.npos;
}

bool endsWithPageNumber(std::string_view text) {
    constexpr std::size_t mostDigits = 3;  // those of a date have four
    const std::size_t digits = text.size() - (text.find_last_not_of("0123456789") + 1);
    return digits > 0 && digits <= mostDigits && text.substr(0, text.size() - digits).ends_with(", ");
}

bool endsInsideSentence(std::string_view text) {
    const char32_t last = takeLastCharacter(text);
    const bool isLetter = U_GET_GC_MASK(last) & (U_GC_L_MASK | U_GC_M_MASK);  // many Hindi and Thai words end in a mark
    return isLetter || last == ',' || isHyphen(last);
}

bool isHyphen(char32_t character) { return character == '-' || character == U'‐'; }

bool isDash(char32_t character) { return isHyphen(character) || character == U'–' || character == U'—'; }

char32_t firstCharacterOf(std::string_view text) { return text.empty() ? 0 : takeCharacter(text); }

char32_t takeLastCharacter(std::string_view& text) {
    if (text.empty()) return 0;
    std::size_t start = text.size() - 1;
    while (start > 0 && U8_IS_TRAIL(text[start])) --start;
    const char32_t last = firstCharacterOf(text.substr(start));
    text = text.substr(0, start);
    return last;
}

}  // namespace folioport::docxrenderer
