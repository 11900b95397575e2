#include <algorithm>
#include <cctype>

#include "components/rtf/rtfwriter/properties/properties.h"
#include "components/rtf/words/fields.h"
#include "document/model/tables/inheritance.h"

namespace folioport::rtf {
namespace {

constexpr std::string_view leftToRight = "\\ltrch";

/// Thai, Hindi and their like run from left to right, but take these from what is said of the other direction.
std::string complexScriptWords(const RtfCharProperty& property) {
    std::string rtf;
    appendField(rtf, Rule::Value, "af", {}, property.Font);
    appendField(rtf, Rule::Value, "afs", {}, property.FontSize);
    appendField(rtf, Rule::Toggle, "ab", {}, property.Bold);
    appendField(rtf, Rule::Toggle, "ai", {}, property.Italic);
    return rtf.empty() ? rtf : "\\rtlch" + rtf;
}

/// Also true for some letters of Latin and Greek, which do no harm.
bool mayHaveComplexScript(std::string_view text) {
    return std::ranges::any_of(text, [](unsigned char byte) { return byte >= 0xD6 && byte <= 0xE1; });
}

/// Digits and signs go on with the script of the text before them.
bool goesOnWithScript(std::string_view text) {
    constexpr unsigned char letters = 0xC3, punctuation = 0xE2;  // the first bytes of their characters
    const auto isLetter = [](unsigned char byte) {
        return byte < 0x80 ? std::isalpha(byte) != 0 : byte >= letters && byte != punctuation;
    };
    return !text.empty() && std::ranges::none_of(text, isLetter);
}

}  // namespace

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
    if (!property.RightToLeft.isOn()) (rtf += complexScriptWords(property)) += leftToRight;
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

void appendCharacterWords(RtfOutput& output, const Shared<RtfCharProperty>& property, std::string_view text) {
    const RtfParagraphStyle* style = output.position.style;
    const auto make = [&](const RtfCharProperty& record) {
        return style ? characterWords(record, inheritedByRuns(output.document, *style)) : characterWords(record);
    };
    std::string_view words = property.written(make, style);
    const std::size_t ownWords = words.find(leftToRight);
    bool& isComplexScript = output.position.isComplexScript;
    if (!goesOnWithScript(text)) isComplexScript = mayHaveComplexScript(text);
    if (ownWords != words.npos && !isComplexScript) words.remove_prefix(ownWords);
    output.text += words;
}

}  // namespace folioport::rtf
