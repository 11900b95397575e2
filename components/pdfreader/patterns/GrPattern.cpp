/*
 * Turns a pattern object into a tiling, read here from its own entries, or a shading, which the
 * cache parses and owns. A pattern left with neither is refused, so whoever holds a GrPattern can
 * count on one of them.
 */
#include "components/pdfreader/patterns/GrPattern.h"

#include "components/pdfreader/patterns/PatternCache.h"
#include "components/pdfreader/patterns/numbersOr.h"

namespace folioport::pdfreader {
namespace {

constexpr double tilingPatternType = 1;
constexpr double shadingPatternType = 2;
constexpr double uncoloredPaintType = 2;

GrTilingPattern readTiling(const PdfObject& stream) {
    const graphics::Box bbox = boxOrUnitSquare(stream.dictGet("BBox"));
    const auto stepOf = [&](std::string_view key, double size) {
        // Only the size of a step matters here, so -20 becomes 20. A step of 0 would put all tiles
        // on one spot, so the size of the box replaces it and the tiles lie edge to edge.
        const double step = std::abs(stream.dictGet(key).asNumber(1));
        return step > 0 ? step : size;
    };
    return {stream.dictGet("PaintType").asNumber() == uncoloredPaintType, bbox, stepOf("XStep", bbox.width),
            stepOf("YStep", bbox.height), stream};
}

}  // namespace

std::optional<GrPattern> GrPattern::create(const PdfObject& object, PatternCache& cache, const std::stop_token& stop) {
    GrPattern pattern;
    pattern.matrix_ = matrixOrIdentity(object.dictGet("Matrix"));
    const double type = object.dictGet("PatternType").asNumber();
    if (type == tilingPatternType && object.isStream()) pattern.tiling_ = readTiling(object);
    if (type == shadingPatternType && object.isDict())
        pattern.shading_ = cache.shading(object.dictGet("Shading"), stop);
    if (!pattern.tiling_ && !pattern.shading_) return {};
    return pattern;
}

}  // namespace folioport::pdfreader
