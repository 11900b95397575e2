#pragma once

#include <string>
#include <string_view>

#include "components/docxrenderer/text/Line.h"

namespace folioport::docxrenderer {

/// With blanks for its tabs.
std::string textOf(const Line& line);
/// With the blank that was drawn at its end, too.
std::string textWithEnd(const Line& line);
/// With a letter that is no capital.
bool beginsInsideSentence(std::string_view text);
/// With a small letter, so that it tells more than in a script without capitals.
bool beginsSmall(std::string_view text);
/// Of a web site or mailbox.
bool isAddress(std::string_view text);
/// As the entry of an index, "amber, 131".
bool endsWithPageNumber(std::string_view text);
/// With a letter, a comma or a hyphen.
bool endsInsideSentence(std::string_view text);

bool isHyphen(char32_t character);
/// Or a hyphen.
bool isDash(char32_t character);
/// 0 when the text is empty.
char32_t firstCharacterOf(std::string_view text);
/// Takes the last character off `text`; 0 when it is empty.
char32_t takeLastCharacter(std::string_view& text);

}  // namespace folioport::docxrenderer
