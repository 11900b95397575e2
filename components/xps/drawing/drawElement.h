#pragma once

#include <optional>

#include "components/xps/drawing/Context.h"
#include "components/xps/markup/Element.h"

namespace folioport::xps {

/// Draws a Canvas, a Path or Glyphs, and skips any other element. Both answer the box of what they have drawn, on the
/// page.
std::optional<Box> drawElement(const Element& element, const Context& outer);
/// What a page or a Canvas holds, within sight of its resources.
std::optional<Box> drawChildren(const Element& parent, const Context& context);

}  // namespace folioport::xps
