#include "components/rtf/model/text/RtfMath.h"

#include "components/rtf/words/Word.h"

namespace folioport {

bool RtfMath::IsRtfMathWord(std::string_view word) {
    const Word* found = findWord(word);
    return found && found->in(Table::MathElement);
}

bool RtfMath::IsOOXMathName(std::string_view elementName) {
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

}  // namespace folioport
