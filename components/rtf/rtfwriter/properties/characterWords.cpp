#include "components/rtf/rtfwriter/properties/properties.h"
#include "components/rtf/words/fields.h"
#include "document/model/tables/inheritance.h"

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

std::string characterWords(const RtfCharProperty& property, const RtfCharProperty& inherited) {
    const auto isScript = [](const RtfCharProperty& any) { return any.Subscript.isOn() || any.Superscript.isOn(); };
    std::string rtf = characterWords(switchingOff(property, inherited));
    if (isScript(inherited) && !isScript(property)) appendWord(rtf, "nosupersub");
    return rtf;
}

void appendCharacterWords(RtfOutput& output, const Shared<RtfCharProperty>& property) {
    const RtfParagraphStyle* style = output.position.style;
    const auto make = [&](const RtfCharProperty& record) {
        return style ? characterWords(record, inheritedByRuns(output.document, *style)) : characterWords(record);
    };
    output.text += property.written(make, style);
}

}  // namespace folioport::rtf
