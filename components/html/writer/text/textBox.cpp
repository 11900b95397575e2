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

bool isFilled(const document::RtfShape& shape) { return shape.Filled != 0 && shape.FillColor.has_value(); }

// Letters have the shape's colour; on a page only those that aren't nearly white can be read.
Ink inkOfLetters(const document::RtfShape& shape, Ink around) {
    constexpr int lightest = 600;
    const RtfColor color = groundOf(shape);
    return color.Red + color.Green + color.Blue > lightest ? around : Ink{color.redGreenBlue()};
}

Declarations declarationsOf(const Writing& writing, const document::RtfShape& shape) {
    Declarations declarations;
    if (isFilled(shape)) writing.sheet.declareGround(declarations, colorText(groundOf(shape)));
    declarations.add("border", borderValue(shape, writing.sheet.usualStyle().text->color));
    if (!declarations.empty())
        declarations.add("padding", "3.6pt 7.2pt").add("margin", "0 0 6pt").add("width", "fit-content");
    return declarations;
}

}  // namespace

void writeTextBox(Writing& writing, const document::SeenBox& box, Surroundings around) {
    const document::RtfShape& shape = *box.shape;
    const bool isOfLetters = shape.Text.empty();
    around.lineWidth = 0;
    if (isFilled(shape) && isOfLetters) {
        around.ink = inkOfLetters(shape, around.ink);
    } else if (isFilled(shape)) {
        around.ink = shape.TextColor.has_value() ? Ink{RtfColor::fromBlueGreenRed(*shape.TextColor).redGreenBlue()}
                                                 : inkOn(groundOf(shape));
    }
    const Declarations declarations = isOfLetters ? Declarations() : declarationsOf(writing, shape);
    writing.body += "<div" + (declarations.empty() ? "" : writing.sheet.sharedClass("div", declarations)) + ">\n";
    writeStory(writing, box.story, around);
    writing.body += "</div>\n";
}

}  // namespace folioport::html::writer
