#pragma once

#include "components/pdfreader/filters/jbig2/JBIG2Segments.h"

// Both read the data of a segment, and throw JBIG2Damage.

namespace folioport::pdfreader {

JBIG2PatternDict parsePatternDictionary(Stream& data, JBIG2Budget& budget);

/// The data stand behind the information that all regions have.
JBIG2Bitmap parseHalftoneRegion(Stream& data, std::int64_t width, std::int64_t height,
                                const JBIG2PatternDict& dictionary, JBIG2Budget& budget);

}  // namespace folioport::pdfreader
