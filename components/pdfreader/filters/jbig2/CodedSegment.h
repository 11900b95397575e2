#pragma once

#include <vector>

#include "components/pdfreader/filters/jbig2/JBIG2Budget.h"
#include "components/pdfreader/streams/Stream.h"

namespace folioport::pdfreader {

/// A segment as it stands in the stream.
struct CodedSegment {
    enum Type {
        symbolDictionary = 0,
        textRegion = 4,
        patternDictionary = 16,
        halftoneRegion = 20,
        genericRegion = 36,
        refinementRegion = 40,
        pageInformation = 48,
        codeTable = 53,
    };

    /// Where the source ends early, the data are shorter than announced. Throws JBIG2Damage for a broken header.
    static CodedSegment read(Stream& source, JBIG2Budget& budget);

    std::uint32_t number = 0;
    int type = 0;              // of a region, that of its intermediate form
    bool isImmediate = false;  // a region that goes onto the page
    std::vector<std::uint32_t> referredNumbers;
    std::string data;
    bool isCutOff = false;
};

}  // namespace folioport::pdfreader
