#include "components/docxrenderer/structure/Joints.h"

#include <unicode/uchar.h>
#include <unicode/utf8.h>

#include "components/docxrenderer/text/characterKinds.h"
#include "platform/text/utf8.h"

namespace folioport::docxrenderer {

namespace {

constexpr char32_t softHyphen = 0xAD;

bool isHyphen(char32_t character) { return character == '-' || character == U'‐'; }
bool isDash(char32_t character) { return isHyphen(character) || character == U'–' || character == U'—'; }

bool isChineseOrJapanese(char32_t character) { return kindOf(character) == CharacterKind::chineseOrJapanese; }

/// Whether words follow each other without a blank: in Chinese and Japanese, or in Thai and its neighbours.
bool isWrittenWithoutBlanks(char32_t character, char32_t next) {
    const auto isThai = [](char32_t one) {
        return u_getIntPropertyValue(one, UCHAR_LINE_BREAK) == U_LB_COMPLEX_CONTEXT;
    };
    return (isChineseOrJapanese(character) && isChineseOrJapanese(next)) || (isThai(character) && isThai(next));
}

char32_t firstCharacterOf(std::string_view text) { return text.empty() ? 0 : takeCharacter(text); }

/// The letters on both sides of a hyphen.
std::string compoundOf(std::string_view before, std::string_view after) {
    std::string_view head = before, tail = after;
    for (std::string_view rest = head; u_isalpha(takeLastCharacter(rest));) head = rest;
    while (u_isalpha(firstCharacterOf(tail))) takeCharacter(tail);
    return lowerCase(before.substr(head.size())) + '-' + lowerCase(after.substr(0, after.size() - tail.size()));
}

}  // namespace

void Joints::learn(const Line& line) {
    for (const Segment& segment : line.segments) {
        for (const Run& run : segment.runs) {
            const std::string_view text = run.text;
            for (std::size_t at = text.find('-'); at != text.npos; at = text.find('-', at + 1))
                compounds_.insert(compoundOf(text.substr(0, at), text.substr(at + 1)));
        }
    }
}

Joint Joints::between(std::string_view above, std::string_view below) const {
    const char32_t last = takeLastCharacter(above);
    if (last == softHyphen) return Joint::optionalHyphen;
    if (!isDash(last)) return isWrittenWithoutBlanks(last, firstCharacterOf(below)) ? Joint::nothing : Joint::blank;

    std::string_view word = above;
    const char32_t beforeDash = takeLastCharacter(word);
    if (beforeDash == ' ') return Joint::blank;
    const bool dividesWord = isHyphen(last) && u_isalpha(beforeDash) && u_islower(firstCharacterOf(below));
    return dividesWord && !compounds_.contains(compoundOf(above, below)) ? Joint::optionalHyphen : Joint::nothing;
}

std::string textOf(const Line& line) {
    std::string text;
    for (const Segment& segment : line.segments) {
        if (!text.empty()) text += ' ';
        for (const Run& run : segment.runs) text += run.text;
    }
    return text;
}

bool beginsInsideSentence(std::string_view text) {
    const char32_t first = firstCharacterOf(text);
    return u_isalpha(first) && !u_isupper(first);
}

bool endsInsideSentence(std::string_view text) {
    const char32_t last = takeLastCharacter(text);
    return u_isalpha(last) || last == ',' || isHyphen(last);
}

char32_t takeLastCharacter(std::string_view& text) {
    if (text.empty()) return 0;
    std::size_t start = text.size() - 1;
    while (start > 0 && U8_IS_TRAIL(text[start])) --start;
    const char32_t last = firstCharacterOf(text.substr(start));
    text = text.substr(0, start);
    return last;
}

}  // namespace folioport::docxrenderer
