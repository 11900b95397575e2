#pragma once

#include <cstdint>
#include <optional>

#include "graphics/drawing/geometry.h"

namespace folioport::graphics::metafiles {

enum class MapMode : std::uint32_t {
    pixels = 1,
    tenthsOfMillimetres,
    hundredthsOfMillimetres,
    hundredthsOfInches,
    thousandthsOfInches,
    twips,
    isotropic,
    anisotropic
};

/// Nothing for a mode whose unit is no fixed length.
std::optional<double> millimetresPerUnit(MapMode mode);

/// The way from a record's logical coordinates to the device's pixels: through the world transform, then from the
/// window onto the viewport.
class Mapping {
public:
    explicit Mapping(Point pixelsPerMillimetre) : pixelsPerMillimetre_(pixelsPerMillimetre) {}

    Matrix world;
    Point windowOrigin;
    Point viewportOrigin;

    void setMode(MapMode mode);
    /// Extents count only in the isotropic and the anisotropic mode, and never with a side of 0.
    void setWindowExtent(Point extent) { setExtent(windowExtent_, extent); }
    void setViewportExtent(Point extent) { setExtent(viewportExtent_, extent); }
    void scaleWindowExtent(Point factors) { scaleExtent(windowExtent_, factors); }
    void scaleViewportExtent(Point factors) { scaleExtent(viewportExtent_, factors); }

    Matrix toDevice() const;

private:
    void setExtent(Point& extent, Point value) const;
    void scaleExtent(Point& extent, Point factors) const;

    Point pixelsPerMillimetre_;
    MapMode mode_ = MapMode::pixels;
    Point windowExtent_{1, 1};
    Point viewportExtent_{1, 1};
};

}  // namespace folioport::graphics::metafiles
