#pragma once

#include <map>
#include <memory>
#include <variant>

#include "components/pdfreader/filters/jbig2/bitmaps/JBIG2Bitmap.h"
#include "components/pdfreader/filters/jbig2/coding/JBIG2CodeTable.h"
#include "components/pdfreader/filters/jbig2/coding/MqContextTable.h"

namespace folioport::pdfreader {

inline constexpr std::size_t mostJBIG2Symbols = 1 << 20;

/// Dictionaries share the symbols that they take from each other.
using JBIG2Symbols = std::vector<std::shared_ptr<const JBIG2Bitmap>>;

struct JBIG2SymbolDict {
    JBIG2Symbols symbols;
    // Empty unless they are retained for another dictionary.
    MqContextTable genericContexts;
    MqContextTable refinementContexts;

    std::size_t byteSize() const;
};

struct JBIG2PatternDict {
    std::vector<JBIG2Bitmap> patterns;  // at least one, and all of one size

    std::size_t byteSize() const;
};

/// What a segment leaves for those that refer to it.
using JBIG2Segment = std::variant<JBIG2Bitmap, JBIG2SymbolDict, JBIG2PatternDict, JBIG2CodeTable>;
/// In the order of the header; null for a segment that is missing.
using ReferredSegments = std::vector<const JBIG2Segment*>;

/// The stored segments of one stream, by their numbers.
class JBIG2Segments {
public:
    /// Of two with one number the first counts.
    void add(std::uint32_t number, JBIG2Segment segment) { segments_.try_emplace(number, std::move(segment)); }
    void drop(std::uint32_t number) { segments_.erase(number); }
    const JBIG2Segment* find(std::uint32_t number) const;
    std::size_t byteSize() const;

private:
    std::map<std::uint32_t, JBIG2Segment> segments_;
};

}  // namespace folioport::pdfreader
