/*
 * Builds one colour at a time from its words and adds it to the document's table at each
 * semicolon. Position is what counts, so an entry without words is added too, as an empty one.
 */
#include "components/rtf/reader/destinations/RtfColorTableReader.h"

#include <algorithm>
#include <utility>

namespace folioport::rtf {

bool RtfColorTableReader::ExecuteCommand(const Word& word, Number parameter) {
    RtfColor color = color_.value_or(RtfColor());
    // Levels are limited to a byte: 300 becomes 255 and -5 becomes 0.
    const auto level = static_cast<std::uint8_t>(std::clamp<std::int64_t>(parameter.value_or(0), 0, 255));
    if (word.table == Table::ThemeColor) {
        color.ThemeColor = static_cast<std::uint8_t>(themeColors[word.field].value);
    } else if (!parameter.has_value()) {
        return false;
    } else {
        switch (word.id) {
            case "red"_word: color.Red = level; break;
            case "green"_word: color.Green = level; break;
            case "blue"_word: color.Blue = level; break;
            case "ctint"_word: color.Tint = level; break;
            case "cshade"_word: color.Shade = level; break;
            default: return false;
        }
    }
    // Reached only by accepted words, so an unknown one doesn't turn an empty entry into a colour.
    color_ = color;
    return true;
}

void RtfColorTableReader::ExecuteText(std::string_view text) {
    for (const char letter : text)
        if (letter == ';') reader_.document().Colors.DirectAddItem(std::exchange(color_, {}));
}

}  // namespace folioport::rtf
