#pragma once

#include "components/layout/text/ParagraphText.h"

namespace folioport::layout {

/// Fills the text's levels, unless all of it runs from left to right.
void findDirections(ParagraphText& text, bool rightToLeftParagraph);

}  // namespace folioport::layout
