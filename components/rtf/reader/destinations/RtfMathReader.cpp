/*
 * Builds a tree of equation elements, with one reader for each level. The first element word names
 * the element itself if it has no name yet; later ones open a child that a nested reader fills.
 * Text becomes characters or the element's value, depending on the name, and other words set
 * properties.
 */
#include "components/rtf/reader/destinations/RtfMathReader.h"

#include <algorithm>
#include <array>

#include "components/rtf/reader/destinations/PictureReader.h"
#include "components/rtf/words/fields.h"

namespace folioport::rtf {
namespace {

// Elements whose text is part of the equation. The text of all others is their value.
constexpr auto textElements = std::to_array<std::string_view>(
    {"r", "e", "num", "den", "deg", "sub", "sup", "lim", "fName", "oMath", "oMathPara"});

}  // namespace

RtfMathReader::RtfMathReader(RtfReader& reader, RtfMath& math)
    : RtfAbstractReader(reader), math_(math), justification_(reader.document().MathProperty.DefaultJustification) {}

bool RtfMathReader::ExecuteCommand(const Word& word, Number parameter) {
    switch (word.id) {
        case "mmathPict"_word: return true;
        case "shppict"_word: {
            auto shape = std::make_unique<RtfShape>();
            ShppictReader picture(reader_, *shape);
            if (!reader_.StartSubReader(picture)) return false;
            if (shape->Picture) math_.Picture = std::move(shape);
            return true;
        }
        case "nonshppict"_word: return reader_.Skip();
        case "mjc"_word:
            if (parameter >= 1 && parameter <= 4) justification_ = parameter;
            // Breaks instead of returning, so that the word also reaches the properties below.
            break;
        default: break;
    }
    if (word.in(Table::MathElement) && readElement(word)) return true;
    return setField(math_.Properties, word, parameter);
}

bool RtfMathReader::readElement(const Word& word) {
    if (math_.Name.empty()) return math_.SetRtfName(word.name);
    auto child = std::make_unique<RtfMath>();
    // The child is named before its reader starts; otherwise that reader would take the first
    // element inside for its own name.
    child->SetRtfName(word.name);
    RtfMathReader childReader(reader_, *child);
    if (!reader_.StartSubReader(childReader)) return false;
    // The justification is read one level down, in the properties element, and has to be carried
    // up because alignment() asks the reader of the oMathPara.
    if (child->Name == "oMathParaPr") justification_ = childReader.justification_;
    math_.Elements.emplace_back(std::move(child));
    return true;
}

void RtfMathReader::ExecuteText(std::string_view text) {
    if (std::ranges::find(textElements, math_.Name) == textElements.end()) {
        math_.Value += text;
    } else {
        math_.Elements.emplace_back(RtfChar{std::string(text), {}});
    }
}

Number RtfMathReader::alignment() const {
    if (math_.Name != "oMathPara") return {};
    if (justification_ == RtfMathSpecProp::Left) return RtfParagraphProperty::Left;
    if (justification_ == RtfMathSpecProp::Right) return RtfParagraphProperty::Right;
    // Every justification other than left and right ends up centred, an unset one included.
    return RtfParagraphProperty::Centred;
}

bool RtfMathPropReader::ExecuteCommand(const Word& word, Number parameter) {
    return setField(reader_.document().MathProperty, word, parameter);
}

}  // namespace folioport::rtf
