/*
 * Looks up patterns and shadings by their object and parses them through the makers given to the
 * two caches. Making a pattern can call shading() in turn, and both add to one count of bytes.
 */
#include "components/pdfreader/patterns/PatternCache.h"

namespace folioport::pdfreader {

const GrPattern* PatternCache::pattern(const PdfObject& object, const std::stop_token& stop) {
    const auto make = [&]() -> std::shared_ptr<const GrPattern> {
        std::optional<GrPattern> pattern = GrPattern::create(object, *this, stop);
        if (!pattern) return nullptr;
        bytes_ += sizeof *pattern;
        return std::make_shared<GrPattern>(std::move(*pattern));
    };
    return patterns_.get(object, make).get();
}

const GrShading* PatternCache::shading(const PdfObject& object, const std::stop_token& stop) {
    const auto make = [&] {
        // The count is compared before parsing, so the last shading accepted may carry it beyond
        // the capacity.
        std::shared_ptr<const GrShading> shading =
            bytes_ < capacity ? GrShading::create(object, colors_, stop) : nullptr;
        if (shading) bytes_ += shading->bytes();
        return shading;
    };
    return shadings_.get(object, make).get();
}

}  // namespace folioport::pdfreader
