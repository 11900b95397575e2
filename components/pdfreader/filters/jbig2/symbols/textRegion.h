#pragma once

#include "components/pdfreader/filters/jbig2/JBIG2Segments.h"
#include "components/pdfreader/filters/jbig2/symbols/SymbolCoding.h"

namespace folioport::pdfreader {

/// How a text region places its symbols. As it begins, it is that of a symbol which is made of others.
struct TextLayout {
    std::int64_t instanceCount = 0;
    int stripBits = 0;  // a strip is two to the power of this high
    bool isFromTop = true;
    bool isFromRight = false;
    bool isTransposed = false;
    JBIG2Operator combination = JBIG2Operator::either;
    bool isBlack = false;
    int spacing = 0;
};

/// The symbols of all dictionaries among the segments, in their order.
JBIG2Symbols gatherSymbols(const ReferredSegments& referred, JBIG2Budget& budget);

/// Without a `refiner` no symbol is refined.
JBIG2Bitmap decodeTextRegion(std::int64_t width, std::int64_t height, const TextLayout& layout,
                             const JBIG2Symbols& symbols, SymbolCoding& coding, RefinementDecoder* refiner,
                             JBIG2Budget& budget);

/// From the data of its segment behind the information that all regions have.
JBIG2Bitmap parseTextRegion(Stream& data, std::int64_t width, std::int64_t height, const ReferredSegments& referred,
                            JBIG2Budget& budget);

}  // namespace folioport::pdfreader
