#include "components/rtf/words/levelText.h"

#include <algorithm>

#include "components/rtf/modelNames.h"
#include "document/model/properties/RtfParagraphProperty.h"
#include "platform/text/utf8.h"

namespace folioport::rtf {
namespace {

// RTF counts in units of UTF-16.
std::size_t unitsOf(char32_t character) { return character > 0xFFFF ? 2 : 1; }

bool isPlaceholder(std::string_view text) {
    return text.size() > 1 && text[0] == '%' && text[1] >= '1' && text[1] <= '9';
}

}  // namespace

std::string levelTextFromRtf(std::string_view text) {
    std::string result;
    if (text.empty()) return result;
    std::size_t length = takeCharacter(text);
    while (!text.empty() && length > 0) {
        const char32_t character = takeCharacter(text);
        length -= std::min(length, unitsOf(character));
        if (character < listLevelCount) {
            result += '%';
            result += static_cast<char>('1' + character);
        } else if (character >= ' ') {
            appendUtf8(result, character);
        }
    }
    return result;
}

LevelTextForm levelTextForRtf(std::string_view levelText) {
    LevelTextForm form;
    while (!levelText.empty()) {
        if (isPlaceholder(levelText)) {
            form.positions.push_back(static_cast<int>(++form.length));
            form.pieces.push_back({{}, levelText[1] - '1'});
            levelText.remove_prefix(2);
            continue;
        }
        const std::string_view begin = levelText;
        do {
            form.length += unitsOf(takeCharacter(levelText));
        } while (!levelText.empty() && !isPlaceholder(levelText));
        form.pieces.push_back({begin.substr(0, begin.size() - levelText.size())});
    }
    return form;
}

}  // namespace folioport::rtf
