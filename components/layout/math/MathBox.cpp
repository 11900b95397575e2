#include "components/layout/math/MathBox.h"

#include <algorithm>

namespace folioport::layout {

void MathBox::place(MathBox other, Length x, Length raise) {
    width = std::max(width, x + other.width);
    if (other.boxes.empty() && other.height() == 0) return;
    ascent = std::max(ascent, other.ascent + raise);
    descent = std::max(descent, other.descent - raise);
    moveBoxes(other.boxes, x, -raise);
    std::ranges::move(other.boxes, std::back_inserter(boxes));
}

void MathBox::addRule(Length x, Length top, Length ruleWidth, Length ruleHeight, Color color) {
    place({{{{0, 0, ruleWidth, ruleHeight}, Ground{color}}}, ruleWidth, 0, ruleHeight}, x, top);
}

}  // namespace folioport::layout
