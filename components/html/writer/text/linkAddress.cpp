#include "components/html/writer/text/linkAddress.h"

#include <algorithm>
#include <cctype>

#include "components/html/tree/resources/addresses.h"
#include "components/html/writer/markupText.h"
#include "platform/text/hasHarmlessScheme.h"
#include "platform/text/percentEncoding.h"
#include "platform/text/utf8.h"

namespace folioport::html::writer {
namespace {

bool isForbiddenInAddress(char32_t character) {
    constexpr std::u32string_view forbidden = U"\t\n \"#<>[\\]^`{|}\u00A0\u1680\u2028\u2029\u202F\u205F\u3000";
    const bool isTypographicSpace = character >= U'\u2000' && character <= U'\u200A';
    return isTypographicSpace || forbidden.find(character) != forbidden.npos;
}

bool beginsWithByteInDigits(std::string_view text) {
    const auto isDigit = [](unsigned char byte) { return std::isxdigit(byte); };
    return text.size() >= 2 && isDigit(text[0]) && isDigit(text[1]);
}

/// As "mailto:" and "http://" are.
bool isOnlyScheme(std::string_view address) {
    return !schemeOf(address).empty() && address.find_first_not_of('/', address.find(':') + 1) == address.npos;
}

}  // namespace

std::string linkAddress(std::string_view resource) {
    std::string address(trim(allowedText(resource)));
    std::ranges::replace(address, '\\', '/');
    address = encodedForAddress(address);
    if (!hasHarmlessScheme(address) || isOnlyScheme(address)) return {};

    // Only round an IPv6 host do brackets stay.
    const std::string opening = "://" + percentEncoded('['), closing = percentEncoded(']');
    const std::size_t host = schemeOf(address).size(), hostEnd = address.find(closing);
    if (address.find(opening) == host && hostEnd != address.npos)
        address.replace(hostEnd, closing.size(), "]").replace(host, opening.size(), "://[");
    return address;
}

std::string encodedForAddress(std::string_view text) {
    std::string encoded;
    while (!text.empty()) {
        const char32_t character = takeCharacter(text);
        std::string bytes;
        if (isAllowedInMarkup(character)) appendUtf8(bytes, character);
        const bool isStraySign = character == '%' && !beginsWithByteInDigits(text);
        encoded += isStraySign || isForbiddenInAddress(character) ? percentEncoded(bytes, bytes) : bytes;
    }
    return encoded;
}

}  // namespace folioport::html::writer
