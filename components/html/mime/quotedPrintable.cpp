#include "components/html/mime/quotedPrintable.h"

#include <charconv>

#include "platform/text/hexadecimal.h"

namespace folioport::html {

namespace {

/// What follows a "=".
void takeQuoted(std::string_view& text, std::string& bytes) {
    unsigned char byte = 0;
    if (text.size() >= 2 && std::from_chars(text.data(), text.data() + 2, byte, 16).ptr == text.data() + 2) {
        bytes += static_cast<char>(byte);
        text.remove_prefix(2);
    } else if (const std::size_t next = text.find_first_not_of(" \t\r"); next == std::string_view::npos) {
        text = {};
    } else if (text[next] == '\n') {
        text.remove_prefix(next + 1);
    } else {
        bytes += '=';
    }
}

}  // namespace

std::string encodeQuotedPrintable(std::string_view bytes) {
    constexpr std::size_t fullLine = 73;  // leaves no room for an encoded byte and the soft break
    std::string text;
    std::size_t lineStart = 0;
    for (std::size_t left = bytes.size(); const unsigned char byte : bytes) {
        const bool isLast = --left == 0;
        if ((byte > ' ' && byte <= '~' && byte != '=') || (byte == ' ' && !isLast)) {
            text += static_cast<char>(byte);
        } else {
            text += '=';
            text += hexadecimal(byte, 2, Letters::upperCase);
        }
        if (!isLast && (byte == '\n' || text.size() - lineStart >= fullLine)) {
            text += "=\r\n";
            lineStart = text.size();
        }
    }
    return text;
}

std::string decodeQuotedPrintable(std::string_view text) {
    std::string bytes;
    bytes.reserve(text.size());
    for (std::size_t sign; (sign = text.find('=')) != std::string_view::npos;) {
        bytes += text.substr(0, sign);
        text.remove_prefix(sign + 1);
        takeQuoted(text, bytes);
    }
    return bytes += text;
}

}  // namespace folioport::html
