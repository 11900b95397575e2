#include "components/rtf/rtfwriter/properties/properties.h"
#include "components/rtf/words/fields.h"

namespace folioport::rtf {

void appendBorder(std::string& rtf, std::string_view word, const RtfBorder& border) {
    if (!border.isSet() || word.empty()) return;
    appendWord(rtf, word);
    RtfBorder form = border;
    if (!form.Kind.has_value()) form.Kind = RtfBorder::Single;
    appendWords(rtf, form);
}

std::string characterWords(const RtfCharProperty& property) {
    std::string rtf;
    // The direction is always said: the words behind it hold for text of that direction.
    if (!property.RightToLeft.has_value()) appendWord(rtf, "ltrch");
    // Programs that know only the older word take quarter points; the exact value comes last and wins.
    if (property.CharSpacing.has_value()) appendWord(rtf, "expnd", *property.CharSpacing / 5);
    appendWords(rtf, property);
    for (const auto& border : characterBorders) appendBorder(rtf, border.word, property.*border.member);
    appendWords<RtfShading>(rtf, property.Shading, characterShadingFields);
    return rtf;
}

}  // namespace folioport::rtf
