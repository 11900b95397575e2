#pragma once

#include "components/pdfreader/content/GrInterpreter.h"
#include "components/pdfreader/patterns/GrPattern.h"

namespace folioport::pdfreader {

/// Over the whole clip, with the opacity of the fill and, if it is uncoloured, its colour. User space is the pattern's,
/// and has an inverse. The state is left changed.
void paintTiles(GrInterpreter& interpreter, const GrTilingPattern& pattern);

}  // namespace folioport::pdfreader
