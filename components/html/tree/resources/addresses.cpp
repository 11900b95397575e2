#include "components/html/tree/resources/addresses.h"

#include "components/html/tree/names.h"
#include "platform/text/utf8.h"

namespace folioport::html {

std::string schemeOf(std::string_view address) {
    std::string scheme;
    for (const unsigned char character : address) {
        const bool isLetter = (character | 0x20) >= 'a' && (character | 0x20) <= 'z';
        const bool mayFollow =
            (character >= '0' && character <= '9') || character == '+' || character == '-' || character == '.';
        if (character == ':') return lowerCase(scheme);
        if (character == '\t' || character == '\n' || character == '\r' || (scheme.empty() && character <= ' '))
            continue;
        if (!isLetter && (scheme.empty() || !mayFollow)) break;
        scheme += static_cast<char>(character);
    }
    return {};
}

bool isOnWeb(std::string_view address) { return isOneOf(schemeOf(address), {"http", "https"}); }

std::string_view fragmentOf(std::string_view address) {
    const std::size_t mark = address.find('#');
    return mark == std::string_view::npos ? std::string_view() : address.substr(mark + 1);
}

}  // namespace folioport::html
