#pragma once

#include "components/pdfreader/patterns/GrShading.h"

namespace folioport::pdfreader {

class PatternCache;

/// A cell that is repeated over the plane.
struct GrTilingPattern {
    bool uncolored = false;  // it is painted in the colour that comes with its name
    graphics::Box bbox;
    double xStep = 1;  // both are above 0, unless the box is empty
    double yStep = 1;
    PdfObject content;

    const PdfObject& resources() const { return content.dictGet("Resources"); }
};

/// What a Pattern colour space paints with: tiles or a shading. It is immutable.
class GrPattern {
public:
    /// Nothing when the object is no usable pattern. Its shading lives in the cache.
    static std::optional<GrPattern> create(const PdfObject& object, PatternCache& cache,
                                           const std::stop_token& stop = {});

    /// From the pattern's space to the default one of its page or form.
    const graphics::Matrix& matrix() const { return matrix_; }
    /// Exactly one of these two is there.
    const GrTilingPattern* tiling() const { return tiling_ ? &*tiling_ : nullptr; }
    const GrShading* shading() const { return shading_; }

    /// Whether drawing commands can't say it.
    bool needsPixels() const { return !shading_ || shading_->needsPixels(); }
    /// A colour, 0xBBGGRR, that can stand for a shading.
    std::optional<std::int32_t> typicalColor() const { return shading_ ? shading_->typicalColor() : std::nullopt; }

private:
    graphics::Matrix matrix_;
    std::optional<GrTilingPattern> tiling_;
    const GrShading* shading_ = nullptr;
};

}  // namespace folioport::pdfreader
