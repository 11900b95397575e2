#pragma once

#include "components/xps/drawing/Context.h"
#include "components/xps/markup/Element.h"

namespace folioport::xps {

/// Draws a Canvas, a Path or Glyphs, and skips any other element.
void drawVisual(const Element& visual, const Context& outer);
/// Draws what a page holds.
void drawFixedPage(const Element& page, const Context& context);

}  // namespace folioport::xps
