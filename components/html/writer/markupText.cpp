#include "components/html/writer/markupText.h"

#include <algorithm>

#include "platform/text/utf8.h"

namespace folioport::html::writer {

bool isAllowedInMarkup(char32_t character) {
    const bool isControl = character < ' ' || (character >= 0x7F && character <= 0x9F);
    const bool isNonCharacter = (character >= 0xFDD0 && character <= 0xFDEF) || (character & 0xFFFE) == 0xFFFE;
    return isControl ? character == '\t' || character == '\n' : !isNonCharacter;
}

std::string allowedText(std::string_view text) {
    std::string allowed;
    while (!text.empty())
        if (const char32_t character = takeCharacter(text); isAllowedInMarkup(character))
            appendUtf8(allowed, character);
    return allowed;
}

void appendText(std::string& markup, std::string_view text) {
    const auto isPlain = [](char byte) {
        return byte >= ' ' && byte <= '~' && byte != '&' && byte != '<' && byte != '>';
    };
    for (;;) {
        const std::size_t plainLength = std::ranges::find_if_not(text, isPlain) - text.begin();
        markup += text.substr(0, plainLength);
        text.remove_prefix(plainLength);
        if (text.empty()) return;
        switch (const char32_t character = takeCharacter(text)) {
            case '&': markup += "&amp;"; break;
            case '<': markup += "&lt;"; break;
            case '>': markup += "&gt;"; break;
            default:
                if (isAllowedInMarkup(character)) appendUtf8(markup, character);
        }
    }
}

}  // namespace folioport::html::writer
