#include "components/html/css/isPartOfText.h"

#include <algorithm>
#include <cctype>

#include "components/html/tree/names.h"
#include "components/html/tree/neighboursOf.h"
#include "platform/text/utf8.h"
#include "platform/xml/XmlDocument.h"

namespace folioport::html {

namespace {

/// Paper can't show it, so pages hide it there on purpose, often with a still in its place.
bool plays(pugi::xml_node element) { return isOneOf(element.name(), {"video", "audio", "iframe", "object", "embed"}); }

bool isAmong(char16_t letter, std::u16string_view letters) { return letters.find(letter) != letters.npos; }

/// No letter or digit, but punctuation, an arrow, a dingbat, an emoji, or what an icon font draws.
bool isSign(char16_t letter) {
    if (letter < 0x80) return !std::isalnum(letter);
    return letter < 0xC0 || (letter >= 0x2000 && letter < 0x2C00) || (letter >= 0xD800 && letter < 0xF900);
}

bool isInSentence(pugi::xml_node element) {
    constexpr std::u16string_view stops = u".!?。！？", separators = u"|/·•›»";
    const auto lettersOf = [](std::string_view text) { return toUtf16(trim(text)); };
    const std::u16string words = lettersOf(textOf(element));
    if (std::ranges::all_of(words, isSign) || isAmong(words.front(), u"([")) return false;

    const auto [previous, next] = neighboursOf(element);
    const std::u16string before = lettersOf(previous.value()), behind = lettersOf(next.value());  // empty for elements
    const bool hasBegun = !before.empty() && !isAmong(before.back(), stops) && !isAmong(before.back(), separators);
    if (behind.empty()) return hasBegun && (isAmong(words.back(), stops) || before.back() == ',');
    const char16_t first = behind.front();
    return hasBegun ? !isAmong(first, separators) : (first >= 'a' && first <= 'z') || isAmong(first, u".,;:!?");
}

}  // namespace

bool isPartOfText(pugi::xml_node element, const ComputedStyle& onScreen) {
    const std::string_view name = element.name();
    if (isOneOf(name, {"figure", "figcaption"})) return !element.find_node(plays);
    if (name == "button") return false;
    const bool isInLine = onScreen.display == Display::inlined && onScreen.floating == Float::none &&
                          onScreen.position <= Position::moved;
    return isInLine && isInSentence(element);
}

}  // namespace folioport::html
