#pragma once

#include "components/xps/brushes/Brush.h"
#include "components/xps/drawing/Context.h"
#include "components/xps/geometry/Pen.h"
#include "components/xps/text/GlyphLine.h"

namespace folioport::xps {

// Paints with any brush.

void fillArea(const Path& area, FillRule rule, const Brush& brush, const Context& context);
void strokeLine(const Path& line, const Pen& pen, const Brush& brush, const Context& context);
/// Under tiles, and without any colour, they are still text.
void fillGlyphs(const GlyphLine& line, const Brush& brush, const Context& context);

Color meanColorOf(const Brush& brush, const Context& context);

}  // namespace folioport::xps
