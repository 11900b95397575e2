/*
 * Tells the names of equation elements from others by one list of RTF words; a refused name leaves
 * Name as it was.
 */
#include "document/model/text/RtfMath.h"

#include <algorithm>

#include "document/model/text/mathFields.h"

namespace folioport::document {

bool RtfMath::IsRtfMathWord(std::string_view word) { return std::ranges::find(mathWords, word) != mathWords.end(); }

bool RtfMath::IsOOXMathName(std::string_view elementName) {
    // The list holds RTF words, so "m:sSup" is looked up as "msSup".
    return elementName.starts_with("m:") && IsRtfMathWord("m" + std::string(elementName.substr(2)));
}

bool RtfMath::SetRtfName(std::string_view word) {
    if (!IsRtfMathWord(word)) return false;
    Name = word.substr(1);
    return true;
}

bool RtfMath::SetName(std::string_view elementName) {
    if (!IsOOXMathName(elementName)) return false;
    Name = elementName.substr(2);
    return true;
}

}  // namespace folioport::document
