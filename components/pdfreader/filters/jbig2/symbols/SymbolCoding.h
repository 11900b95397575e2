#pragma once

#include <bit>

#include "components/pdfreader/filters/jbig2/bitmaps/RefinementDecoder.h"

namespace folioport::pdfreader {

/// The kinds of numbers in symbol dictionaries and text regions; each has its own table or contexts. S runs along a
/// strip of symbols, T across it.
enum class SymbolField {
    heightStep,
    widthStep,
    collectiveSize,
    instanceCount,
    exportRun,
    firstS,
    stepS,
    stepT,
    refinedWidth,
    refinedHeight,
    refinedX,
    refinedY,
    refinedSize,
    count
};

/// How many bits it takes to tell so many things apart.
inline int codeLengthFor(std::size_t count) { return count == 0 ? 0 : std::bit_width(count - 1); }

/// Reads the data of a symbol dictionary or a text region, in one of the two ways to code them. Throws JBIG2Damage.
class SymbolCoding {
public:
    virtual ~SymbolCoding() = default;

    /// Nothing ends a height class or a strip.
    virtual std::optional<std::int64_t> readIfAny(SymbolField field) = 0;
    std::int64_t read(SymbolField field) {
        const auto value = readIfAny(field);
        requireSoundJBIG2(value.has_value());
        return *value;
    }
    virtual std::int64_t readOffsetInStrip(int bits) = 0;
    virtual std::size_t readSymbolId() = 0;
    virtual bool readIsRefined() = 0;
    virtual JBIG2Bitmap readRefined(RefinementDecoder& decoder, const Refinement& refinement) = 0;
};

}  // namespace folioport::pdfreader
