/*
 * Turns indents counted in hundredths of a character and spaces counted in hundredths of a line
 * into twips. The test and the conversion look at the same five counts, so a record that fails the
 * test would come back unchanged. The conversion works on its own copy of the record, and its
 * steps depend on their order.
 */
#include "document/model/text/relativeLengths.h"

#include "document/model/tables/inheritance.h"

namespace folioport::document {
namespace {

RtfCharProperty usualFormatOf(const RtfDocument& document) {
    const RtfParagraphStyle* usual = styleOf(document, {});
    return usual ? inheritedByRuns(document, *usual) : document.DefaultCharProperty;
}

}  // namespace

bool hasRelativeLengths(const RtfParagraphProperty& property) {
    return property.FirstIndentChars.isOn() || property.StartIndentChars.isOn() || property.EndIndentChars.isOn() ||
           property.SpaceBeforeLines.isOn() || property.SpaceAfterLines.isOn();
}

// The first line counts in the paragraph's first character, the sides in that of the usual style; a line that hangs
// moves the others inwards.
RtfParagraphProperty withLengthsInTwips(const RtfDocument& document, RtfParagraphProperty property,
                                        std::int64_t firstHalfPoints, Number gridPitch) {
    constexpr std::int64_t twipsInHalfPoint = 10, usualLine = 240, hundred = 100;
    const auto resolve = [](Number& length, Number hundredths, std::int64_t unit) {
        // A count that isn't on leaves the length as it was. A count of 150 with a line of 240
        // twips gives 150 * 240 / 100 = 360.
        if (hundredths.isOn()) length = *hundredths * *Number(unit) / hundred;
    };
    const std::int64_t usualCharacter = usualFormatOf(document).FontSize.value_or(0) * twipsInHalfPoint;
    Number& start = property.RightToLeft.isOn() ? property.RightIndent : property.LeftIndent;
    Number& end = property.RightToLeft.isOn() ? property.LeftIndent : property.RightIndent;
    resolve(property.FirstIndent, property.FirstIndentChars, firstHalfPoints * twipsInHalfPoint);
    resolve(start, property.StartIndentChars, usualCharacter);
    resolve(end, property.EndIndentChars, usualCharacter);
    // Needs the first indent in twips, so that one is resolved before. With a start of 400 and a
    // first line of -240, the start becomes 640; a positive first indent changes nothing.
    if (property.StartIndentChars.isOn()) start = *start - std::min<std::int64_t>(property.FirstIndent.value_or(0), 0);
    resolve(property.SpaceBefore, property.SpaceBeforeLines, gridPitch.value_or(usualLine));
    resolve(property.SpaceAfter, property.SpaceAfterLines, gridPitch.value_or(usualLine));
    return property;
}

}  // namespace folioport::document
