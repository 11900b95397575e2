#include "components/html/writer/text/textBox.h"

#include <numeric>

#include "document/model/properties/valueTexts.h"

namespace folioport::html::writer {
namespace {

using document::RtfColor;

// A gradient becomes the colour between its ends.
RtfColor groundOf(const document::RtfShape& shape) {
    const RtfColor first = RtfColor::fromBlueGreenRed(*shape.FillColor);
    if (!shape.hasGradient() || !shape.FillBackColor.has_value()) return first;
    const RtfColor last = RtfColor::fromBlueGreenRed(*shape.FillBackColor);
    return {std::midpoint(first.Red, last.Red), std::midpoint(first.Green, last.Green),
            std::midpoint(first.Blue, last.Blue)};
}

}  // namespace

void writeTextBox(Writing& writing, const document::SeenBox& box, Surroundings around) {
    const document::RtfShape& shape = *box.shape;
    const bool isFilled = shape.Filled != 0 && shape.FillColor.has_value();

    Declarations declarations;
    if (isFilled) {
        const RtfColor ground = groundOf(shape);
        writing.sheet.declareGround(declarations, colorText(ground));
        around.ink = inkOn(ground);
        if (shape.TextColor.has_value()) around.ink = Ink{RtfColor::fromBlueGreenRed(*shape.TextColor).redGreenBlue()};
    }
    declarations.add("border", borderValue(shape));
    if (!declarations.empty())
        declarations.add("padding", "3.6pt 7.2pt").add("margin", "0 0 6pt").add("width", "fit-content");

    writing.body += "<div" + (declarations.empty() ? "" : writing.sheet.sharedClass("div", declarations)) + ">\n";
    writeStory(writing, box.story, around);
    writing.body += "</div>\n";
}

}  // namespace folioport::html::writer
