#pragma once

#include "tools/bench/samples/TwinPage.h"

// Each draws one page of the size below, the same every time.

namespace folioport::tools {

/// Near A4, and whole pixels at 96 and at 300 dpi, so that no painter has to round.
inline constexpr graphics::Point samplePageSize{8.25 * graphics::millimetresPerInch,
                                                11.75 * graphics::millimetresPerInch};

/// A JPEG file of 12 million pixels: soft waves of colour, with the grain of a camera.
Picture madePhotograph();

void drawTextPage(TwinPage& page);
/// 20,000 strokes and curves, under clips.
void drawStrokesPage(TwinPage& page);
void drawPhotographPage(TwinPage& page);

}  // namespace folioport::tools
