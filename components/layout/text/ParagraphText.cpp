#include "components/layout/text/ParagraphText.h"

#include <algorithm>
#include <memory>

#include <unicode/ubidi.h>
#include <unicode/uchar.h>

#include "platform/text/utf8.h"

namespace folioport::layout {
namespace {

void appendMarked(ParagraphText& all, std::string_view text, std::uint8_t marks) {
    all.text += text;
    all.marks.resize(all.text.size(), marks);
}

void appendCharacters(ParagraphText& all, std::string_view text, const TextStyle& style) {
    const std::uint8_t direction = style.rightToLeft ? ParagraphText::rightToLeft : 0;
    const bool capitals = style.capitals != TextStyle::Capitals::asWritten;
    while (!text.empty()) {
        if (const std::size_t plain = capitals ? 0 : asciiLength(text)) {
            appendMarked(all, text.substr(0, plain), direction);
            text.remove_prefix(plain);
            continue;
        }
        const char32_t character = takeCharacter(text);
        const char32_t shown = capitals ? u_toupper(character) : character;
        std::uint8_t marks = direction;
        if (style.capitals == TextStyle::Capitals::small && (shown != character || character == ' '))
            marks |= ParagraphText::smallCapital;
        if (character == U'\u00AD') marks |= ParagraphText::softHyphen;
        if (character == U'\u2011') marks |= ParagraphText::fixedHyphen;
        appendUtf8(all.text, marks & (ParagraphText::softHyphen | ParagraphText::fixedHyphen) ? U'-' : shown);
        all.marks.resize(all.text.size(), marks);
    }
}

std::string_view standInFor(const Inline::Content& content) {
    if (std::holds_alternative<Tab>(content) || std::holds_alternative<PositionTab>(content)) return " ";
    if (std::holds_alternative<Break>(content)) return "\u2028";
    const bool takesRoom = std::holds_alternative<std::shared_ptr<const Drawing>>(content) ||
                           std::holds_alternative<std::shared_ptr<const Equation>>(content) ||
                           std::holds_alternative<NoteSeparator>(content);
    return takesRoom ? "\uFFFC" : "";
}

bool hasRightToLeftText(std::string_view text) {
    for (text.remove_prefix(asciiLength(text)); !text.empty();) {
        const char32_t character = takeCharacter(text);
        if (character < U'\u0590') continue;
        const UCharDirection direction = u_charDirection(character);
        if (direction == U_RIGHT_TO_LEFT || direction == U_RIGHT_TO_LEFT_ARABIC ||
            direction == U_RIGHT_TO_LEFT_OVERRIDE)
            return true;
    }
    return false;
}

constexpr char16_t hebrewLetter = u'\u05D0', arabicLetter = u'\u0627';

/// One unit that has the character's direction.
char16_t unitLike(char32_t character, UCharDirection direction) {
    if (direction == U_BLOCK_SEPARATOR) return u' ';
    if (character <= 0xFFFF) return static_cast<char16_t>(character);
    return direction == U_LEFT_TO_RIGHT ? u'a' : direction == U_OTHER_NEUTRAL ? u'*' : hebrewLetter;
}

}  // namespace

ParagraphText::ParagraphText(const Paragraph& paragraph, const LayoutContext& context)
    : keepsKoreanWords(!paragraph.style->breaksWords) {
    starts.reserve(paragraph.inlines.size() + 1);
    for (const Inline& item : paragraph.inlines) {
        starts.push_back(text.size());
        if (const auto* characters = std::get_if<std::string>(&item.content)) {
            appendCharacters(*this, *characters, *item.style);
        } else if (const auto* field = std::get_if<PageField>(&item.content)) {
            appendCharacters(*this, context.textOf(*field), *item.style);
        } else {
            appendMarked(*this, standInFor(item.content), 0);
        }
    }
    starts.push_back(text.size());
    marks.push_back(0);
}

void findDirections(ParagraphText& all, bool rightToLeftParagraph) {
    if (all.text.empty() || (!rightToLeftParagraph && !hasRightToLeftText(all.text))) return;

    std::u16string units;
    std::vector<std::size_t> ends;
    // Stands for blanks and signs in runs from right to left. Numbers behind an Arabic letter take their "%" or "$" to
    // the other side than behind any other, so it goes on with the script.
    char16_t letter = hebrewLetter;
    for (std::string_view rest = all.text; !rest.empty();) {
        const bool inRightToLeftRun = all.marks[all.text.size() - rest.size()] & ParagraphText::rightToLeft;
        const char32_t character = takeCharacter(rest);
        const UCharDirection direction = u_charDirection(character);
        if (direction == U_RIGHT_TO_LEFT_ARABIC) letter = arabicLetter;
        if (direction == U_RIGHT_TO_LEFT || direction == U_LEFT_TO_RIGHT) letter = hebrewLetter;
        const bool isNeutral = direction == U_OTHER_NEUTRAL || direction == U_WHITE_SPACE_NEUTRAL;
        units += inRightToLeftRun && isNeutral ? letter : unitLike(character, direction);
        ends.push_back(all.text.size() - rest.size());
    }
    const std::unique_ptr<UBiDi, void (*)(UBiDi*)> bidi(ubidi_open(), ubidi_close);
    UErrorCode error = U_ZERO_ERROR;
    ubidi_setPara(bidi.get(), units.data(), units.size(), rightToLeftParagraph, nullptr, &error);
    const UBiDiLevel* levels = ubidi_getLevels(bidi.get(), &error);
    for (std::size_t i = 0; i < ends.size(); ++i) all.levels.resize(ends[i], levels ? levels[i] : rightToLeftParagraph);
}

}  // namespace folioport::layout
