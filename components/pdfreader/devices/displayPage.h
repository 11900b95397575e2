#pragma once

#include <stop_token>

#include "interfaces/IKwRenderer.h"

namespace folioport::pdfreader {

class DrawingContext;
class PdfDocument;

/// Gives a page, counted from 1, to a taker of drawing commands: to the painter as one picture, to all others as
/// commands and links. Throws Failure and Cancelled.
void displayPage(const PdfDocument& document, int pageNumber, DrawingContext& context, IKwRenderer& renderer,
                 std::stop_token stop = {});

}  // namespace folioport::pdfreader
