/*
 * Encodes UTF-8 text one character at a time through CodeForUnicode(), and gives up the whole text
 * when one has no code.
 */
#include "components/pdfwriter/calls/fonts/CPdfEncoder.h"

#include "platform/text/utf8.h"

namespace folioport::pdfwriter {

std::optional<std::string> CPdfEncoder::TryEncodeText(std::string_view text) const {
    std::string codes;
    while (!text.empty()) {
        const std::string code = CodeForUnicode(takeCharacter(text));
        if (code.empty()) return std::nullopt;
        codes += code;
    }
    return codes;
}

}  // namespace folioport::pdfwriter
