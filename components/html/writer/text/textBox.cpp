#include "components/html/writer/text/textBox.h"

#include "document/model/properties/valueTexts.h"

namespace folioport::html::writer {

void writeTextBox(Writing& writing, const document::SeenBox& box, Surroundings around) {
    using document::RtfColor;
    constexpr double emusInPoint = 12700, usualLine = 9525;
    const document::RtfShape& shape = *box.shape;
    const bool isFilled = shape.Filled != 0 && shape.FillColor.has_value(), isStroked = shape.Stroked != 0;

    Declarations declarations;
    if (isFilled) {
        const RtfColor ground = RtfColor::fromBlueGreenRed(*shape.FillColor);
        declarations.add("background-color", colorText(ground));
        around.ink = inkOn(ground);
        if (shape.TextColor.has_value()) around.ink = Ink{RtfColor::fromBlueGreenRed(*shape.TextColor).redGreenBlue()};
    }
    if (isStroked) {
        const double width = (shape.LineWidth > 0 ? *shape.LineWidth : usualLine) / emusInPoint;
        const RtfColor color = RtfColor::fromBlueGreenRed(shape.LineColor.value_or(0));
        declarations.add("border", document::pointsText(width) + " solid " + colorText(color));
    }
    if (isFilled || isStroked)
        declarations.add("padding", "3.6pt 7.2pt").add("margin", "0 0 6pt").add("width", "fit-content");

    writing.body +=
        "<div" + (declarations.empty() ? "" : writing.sheet.sharedClass("div", declarations)) + ">\n";
    writeStory(writing, box.story, around);
    writing.body += "</div>\n";
}

}  // namespace folioport::html::writer
