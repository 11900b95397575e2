/*
 * Builds the matrix from logical coordinates to pixels out of the map mode, the extents, the
 * origins and the world transform. Modes with a fixed unit are stored as extents too, so
 * `toDevice` treats only the isotropic mode apart. It divides by the window extent, which
 * `setExtent` keeps from becoming 0.
 */
#include "graphics/metafiles/device/Mapping.h"

namespace folioport::graphics::metafiles {

std::optional<double> millimetresPerUnit(MapMode mode) {
    switch (mode) {
        case MapMode::tenthsOfMillimetres: return 0.1;
        case MapMode::hundredthsOfMillimetres: return 0.01;
        case MapMode::hundredthsOfInches: return millimetresPerInch / 100;
        case MapMode::thousandthsOfInches: return millimetresPerInch / 1000;
        case MapMode::twips: return millimetresPerPoint / 20;
        default: return std::nullopt;
    }
}

void Mapping::setMode(MapMode mode) {
    if (mode < MapMode::pixels || mode > MapMode::anisotropic) return;
    mode_ = mode;
    if (mode == MapMode::pixels) {
        windowExtent_ = viewportExtent_ = {1, 1};
    } else if (const auto unit = millimetresPerUnit(mode)) {
        // At 4 pixels per millimetre, tenths of millimetres give 4 / 10, or 0.4 pixels per unit.
        windowExtent_ = {1 / *unit, 1 / *unit};
        viewportExtent_ = {pixelsPerMillimetre_.x, -pixelsPerMillimetre_.y};  // y grows upwards
    }
}

void Mapping::setExtent(Point& extent, Point value) const {
    // Also turns away infinity and NaN, which a scale factor with denominator 0 leads to.
    if (mode_ >= MapMode::isotropic && std::isnormal(value.x) && std::isnormal(value.y)) extent = value;
}

void Mapping::scaleExtent(Point& extent, Point factors) const {
    setExtent(extent, {extent.x * factors.x, extent.y * factors.y});
}

Matrix Mapping::toDevice() const {
    Point scale{viewportExtent_.x / windowExtent_.x, viewportExtent_.y / windowExtent_.y};
    if (mode_ == MapMode::isotropic) {
        const double smaller = std::min(std::abs(scale.x), std::abs(scale.y));
        // Scales of 2 and -3 become 2 and -2: the directions stay.
        scale = {std::copysign(smaller, scale.x), std::copysign(smaller, scale.y)};
    }
    return world.then({scale.x, 0, 0, scale.y, viewportOrigin.x - windowOrigin.x * scale.x,
                       viewportOrigin.y - windowOrigin.y * scale.y});
}

}  // namespace folioport::graphics::metafiles
