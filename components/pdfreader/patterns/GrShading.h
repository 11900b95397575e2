#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <stop_token>

#include "components/pdfreader/objects/PdfObject.h"
#include "graphics/drawing/geometry.h"

namespace folioport::pdfreader {

class ColorCache;

/// A colour that varies over an area. It is immutable; its colours are 0xBBGGRR.
class GrShading {
public:
    /// Null when the object is no usable shading. A stop while a mesh is read throws Cancelled.
    static std::unique_ptr<const GrShading> create(const PdfObject& object, ColorCache& cache,
                                                   const std::stop_token& stop = {});
    virtual ~GrShading() = default;

    /// Whether it is a GrMeshShading, which drawing commands can't say; the others are a GrGradientShading.
    virtual bool needsPixels() const = 0;
    /// One colour that can stand for all.
    virtual std::optional<std::int32_t> typicalColor() const = 0;
    /// Roughly what it takes of memory.
    virtual std::size_t bytes() const = 0;

    /// What a pattern paints where the shading has no colour.
    const std::optional<std::int32_t>& background() const { return background_; }
    /// In the shading's space; nothing is painted outside of it.
    const std::optional<graphics::Box>& boundingBox() const { return boundingBox_; }

private:
    std::optional<std::int32_t> background_;
    std::optional<graphics::Box> boundingBox_;
};

}  // namespace folioport::pdfreader
