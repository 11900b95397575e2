#include "components/html/writer/style/Declarations.h"

#include <cmath>

#include "components/html/writer/markupText.h"
#include "document/model/properties/valueTexts.h"
#include "platform/text/hexadecimal.h"
#include "platform/text/utf8.h"

namespace folioport::html::writer {
namespace {

bool isDigit(char32_t character) { return character >= '0' && character <= '9'; }

bool isNameCharacter(char32_t character) {
    constexpr char32_t noBreakSpace = 0xA0;
    const bool isLetter = (character >= 'a' && character <= 'z') || (character >= 'A' && character <= 'Z');
    return isLetter || isDigit(character) || character == '-' || character == '_' ||
           (character > noBreakSpace && character < replacementCharacter && isAllowedInMarkup(character));
}

std::string cssEscape(char32_t character) { return '\\' + hexadecimal(character, 6, Letters::lowerCase); }

}  // namespace

Declarations& Declarations::add(std::string_view property, std::string_view value) {
    if (!value.empty()) text_.append(text_.empty() ? "" : ";").append(property).append(":").append(value);
    return *this;
}

std::string lengthAcross(double length, double room, double inside) {
    constexpr double largeShare = 0.25, hundredths = 100;
    if (length == 0) return "0";
    if (room <= 0 || std::abs(length) <= largeShare * room) return document::twipsText(length);
    return document::decimal(std::round(length / (inside > 0 ? inside : room) * 100 * hundredths) / hundredths) + '%';
}

std::string shortSides(double top, double right, double bottom, double left, double room) {
    const auto down = [](double length) { return lengthAcross(length, 0); };
    const auto across = [&](double length) { return lengthAcross(length, room); };
    std::string text = down(top);
    const bool needsLeft = left != right, needsBottom = needsLeft || bottom != top;
    if (needsBottom || right != top) text += ' ' + across(right);
    if (needsBottom) text += ' ' + down(bottom);
    if (needsLeft) text += ' ' + across(left);
    return text;
}

std::string className(std::string_view name) {
    std::string result;
    while (!name.empty()) {
        const char32_t character = takeCharacter(name);
        appendUtf8(result, isNameCharacter(character) ? character : '_');
    }
    return result.empty() ? "_" : result;
}

std::string selectorOf(std::string_view element, std::string_view className) {
    if (className.empty()) return std::string(element);
    const char first = className.front();
    const std::string start = isDigit(first) || first == '-' ? cssEscape(first) : std::string(1, first);
    return (std::string(element) + '.' + start).append(className.substr(1));
}

}  // namespace folioport::html::writer
