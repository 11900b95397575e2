#pragma once

#include <string>
#include <string_view>

#include "platform/text/utf8.h"

namespace folioport::common {

/// The words of a title or name that is laid out over several lines of XML, with one blank between them.
inline std::string singleSpaced(std::string_view text) {
    std::string words;
    for (const char character : trim(text)) {
        const bool isSpace = std::string_view(" \t\r\n").find(character) != std::string_view::npos;
        if (!isSpace || !words.ends_with(' ')) words += isSpace ? ' ' : character;
    }
    return words;
}

}  // namespace folioport::common
