/*
 * Finds stored segments by their numbers and adds up the bytes that they hold.
 */
#include "components/pdfreader/filters/jbig2/JBIG2Segments.h"

namespace folioport::pdfreader {

std::size_t JBIG2SymbolDict::byteSize() const {
    std::size_t size = genericContexts.size() + refinementContexts.size();
    // A symbol that several dictionaries share counts in full in each, so the sum may exceed the
    // memory really used.
    for (const auto& symbol : symbols) size += sizeof(symbol) + sizeof(*symbol) + symbol->byteSize();
    return size;
}

std::size_t JBIG2PatternDict::byteSize() const {
    // The first pattern stands for the others, which have its size; an empty list would break
    // this.
    return patterns.size() * (sizeof(JBIG2Bitmap) + patterns[0].byteSize());
}

const JBIG2Segment* JBIG2Segments::find(std::uint32_t number) const {
    const auto found = segments_.find(number);
    return found == segments_.end() ? nullptr : &found->second;
}

std::size_t JBIG2Segments::byteSize() const {
    std::size_t size = 0;
    for (const auto& [number, segment] : segments_)
        size += sizeof(segment) + std::visit([](const auto& content) { return content.byteSize(); }, segment);
    return size;
}

}  // namespace folioport::pdfreader
