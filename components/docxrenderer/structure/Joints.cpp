#include "components/docxrenderer/structure/Joints.h"

#include <algorithm>

#include <unicode/uchar.h>

#include "components/docxrenderer/text/characterKinds.h"
#include "components/docxrenderer/text/lineText.h"
#include "components/docxrenderer/thresholds.h"
#include "platform/text/utf8.h"

namespace folioport::docxrenderer {

namespace {

constexpr char32_t softHyphen = 0xAD;

/// In Thai and its neighbours words follow each other without a blank.
bool isThai(char32_t character) { return u_getIntPropertyValue(character, UCHAR_LINE_BREAK) == U_LB_COMPLEX_CONTEXT; }

/// Stands for the letters on both sides of a hyphen.
std::size_t compoundOf(std::string_view before, std::string_view after) {
    std::string_view head = before, tail = after;
    for (std::string_view rest = head; u_isalpha(takeLastCharacter(rest));) head = rest;
    while (u_isalpha(firstCharacterOf(tail))) takeCharacter(tail);
    return std::hash<std::string>()(lowerCase(before.substr(head.size())) + '-' +
                                    lowerCase(after.substr(0, after.size() - tail.size())));
}

}  // namespace

void Joints::beginPage() { koreanEnds_ = koreanBlanks_ = mixedBlanks_ = 0; }

void Joints::learn(const Line& line) {
    mixedBlanks_ += line.mixedPairs.blanks - line.mixedPairs.apart - line.mixedPairs.close;
    std::string_view end = line.segments.back().runs.back().text;
    if (kindOf(takeLastCharacter(end)) == CharacterKind::hangul) {
        ++koreanEnds_;
        koreanBlanks_ += line.endsWithBlank;
    }
    for (const Segment& segment : line.segments) {
        for (const Run& run : segment.runs) {
            const std::string_view text = run.text;
            for (std::size_t at = text.find('-'); at != text.npos; at = text.find('-', at + 1))
                if (compounds_.size() < threshold::mostCompounds)
                    compounds_.insert(compoundOf(text.substr(0, at), text.substr(at + 1)));
        }
    }
}

void Joints::learn(const Paragraph& paragraph) {
    double end = 0;
    for (const Line& line : paragraph.lines) end = std::max(end, line.right);
    for (std::size_t i = 1; i < paragraph.lines.size(); ++i) {
        const Line &line = paragraph.lines[i - 1], &next = paragraph.lines[i];
        std::string_view text = line.segments.back().runs.back().text;
        const bool goesOn = endsInsideSentence(text) && beginsSmall(next.segments.front().runs.front().text);
        const bool hasRoom = end - line.right > threshold::partOfWordEm * line.size;
        const char32_t last = takeLastCharacter(text);
        dividesWithOwnSign_ |= last == U'‐';
        if (isHyphen(last) || paragraph.alignment == Alignment::justified)
            undividedEnds_ -= 2;
        else if (paragraph.alignment == Alignment::start && goesOn && hasRoom)
            ++undividedEnds_;
    }
}

Joint Joints::between(std::string_view above, std::string_view below) const {
    const bool hasBlank = above.ends_with(' ');
    if (hasBlank) above.remove_suffix(1);
    const char32_t last = takeLastCharacter(above);
    if (last == softHyphen) return Joint::optionalHyphen;
    if (!isDash(last)) return betweenLetters(last, hasBlank, firstCharacterOf(below));

    std::string_view word = above;
    const char32_t beforeDash = takeLastCharacter(word);
    if (beforeDash == ' ') return Joint::blank;
    const bool mayDivideWord = isHyphen(last) && u_isalpha(beforeDash) && u_islower(firstCharacterOf(below));
    if (!mayDivideWord || compounds_.contains(compoundOf(above, below))) return Joint::nothing;
    if (undividedEnds_ > 0) return hasBlank ? Joint::blank : Joint::nothing;
    return last == '-' && dividesWithOwnSign_ ? Joint::nothing : Joint::optionalHyphen;
}

/// A line of East Asian text may end anywhere, also inside a Korean word.
Joint Joints::betweenLetters(char32_t last, bool hasBlank, char32_t next) const {
    using enum CharacterKind;
    const CharacterKind before = kindOf(last), after = kindOf(next);
    const auto jointIf = [](bool isBlank) { return isBlank ? Joint::blank : Joint::nothing; };
    if (before == chineseOrJapanese && after == chineseOrJapanese) return Joint::nothing;
    if (before == hangul || after == hangul) {
        const bool endsShowBlanks = koreanBlanks_ > threshold::blankEndShare * koreanEnds_;
        return jointIf(hasBlank || !endsShowBlanks);
    }
    if (before == chineseOrJapanese || after == chineseOrJapanese) return jointIf(hasBlank || mixedBlanks_ > 0);
    return jointIf(!isThai(last) || !isThai(next));
}

}  // namespace folioport::docxrenderer
