#pragma once

#include "components/xps/drawing/Context.h"
#include "components/xps/markup/Element.h"

namespace folioport::xps {

/// The element's link, and its anchor when links may lead to it. `bounds` is its box on the page.
void addNavigation(const Element& element, const Box& bounds, const Context& context);

}  // namespace folioport::xps
