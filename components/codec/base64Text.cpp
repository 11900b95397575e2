#include "components/codec/base64Text.h"

#include "platform/text/base64.h"

namespace folioport::codec {

std::string writeBase64Text(std::string_view bytes) {
    constexpr std::size_t bytesPerLine = 57;
    std::string text;
    for (; bytes.size() >= bytesPerLine; bytes.remove_prefix(bytesPerLine)) {
        text.append(encodeBase64(bytes.substr(0, bytesPerLine))).append("\r\n");
    }
    return text += encodeBase64(bytes);
}

std::string readBase64Text(std::string_view text) {
    std::string digits;
    digits.reserve(text.size());
    for (const char character : text) {
        if (character == '\0' && digits.size() % 4 == 0) break;
        if (isBase64Digit(character)) digits += character;
    }
    return decodeBase64(digits);
}

}  // namespace folioport::codec
