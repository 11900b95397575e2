#pragma once

#include "components/layout/math/MathBox.h"
#include "components/layout/tree/Equation.h"

namespace folioport::layout {

/// The character that shows a letter or a digit in the alphabet and the style of these signs.
char32_t mathLetterOf(char32_t character, const Equation& signs);

MathBox::Role roleOf(char32_t character);

}  // namespace folioport::layout
