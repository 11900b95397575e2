#pragma once

#include "components/pdfreader/content/GrInterpreter.h"

namespace folioport::pdfreader {

class AnnotBorderStyle;
struct PdfRect;

/// Fits an appearance into the rectangle, and draws the border around it if there is one. User space is the page's.
void drawAnnotation(GrInterpreter& interpreter, const PdfObject& appearance, const AnnotBorderStyle* border,
                    const PdfRect& rect);

}  // namespace folioport::pdfreader
