#pragma once

#include "components/pdfreader/content/GrInterpreter.h"

namespace folioport::pdfreader {

class AnnotBorderStyle;
struct PdfRect;

GrPaint paintOf(const AnnotBorderStyle& border);
/// Its lengths are points of the page.
GrLineState lineOf(const AnnotBorderStyle& border);

/// Fits an appearance into the rectangle, and draws the border around it if there is one. User space is the page's.
void drawAnnotation(GrInterpreter& interpreter, const PdfObject& appearance, const AnnotBorderStyle* border,
                    const PdfRect& rect);

}  // namespace folioport::pdfreader
