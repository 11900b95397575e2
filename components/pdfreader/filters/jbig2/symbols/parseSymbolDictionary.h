#pragma once

#include "components/pdfreader/filters/jbig2/JBIG2Segments.h"

namespace folioport::pdfreader {

/// From the data of its segment. Throws JBIG2Damage.
JBIG2SymbolDict parseSymbolDictionary(Stream& data, const ReferredSegments& referred, JBIG2Budget& budget);

}  // namespace folioport::pdfreader
