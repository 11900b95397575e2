#pragma once

#include "graphics/drawing/geometry.h"

// Places on a PDF page are points from its lower left corner.

namespace folioport::pdfwriter {

using graphics::Matrix;
using graphics::Point;

/// A rectangle by its edges, as PDF gives them.
struct PdfBox {
    double left = 0;
    double bottom = 0;
    double right = 0;
    double top = 0;
};

}  // namespace folioport::pdfwriter
