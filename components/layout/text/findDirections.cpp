#include "components/layout/text/findDirections.h"

#include <algorithm>
#include <memory>

#include <unicode/ubidi.h>

#include "platform/text/utf8.h"

namespace folioport::layout {
namespace {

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
