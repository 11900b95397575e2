#pragma once

#include "components/xps/brushes/TileBrush.h"
#include "components/xps/drawing/Context.h"

namespace folioport::xps {

/// Too many tiles are one colour, their mean. Within its own visual a brush is empty.
void fillWithTiles(const Path& area, FillRule rule, const TileBrush& brush, const Context& outer);

/// Paints a small tile to find it out, once for a page.
Color meanOfTile(const TileBrush& brush, const Context& context);

}  // namespace folioport::xps
