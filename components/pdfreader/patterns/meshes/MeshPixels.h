#pragma once

#include <stop_token>

#include "graphics/drawing/Workload.h"
#include "graphics/raster/PixelBox.h"
#include "graphics/raster/pixels/SPattern.h"

namespace folioport::pdfreader {

class GrMeshShading;

/// A mesh as a paint within a box. A pixel has the colour of the last triangle that holds its middle, so that triangles
/// neither leave a seam nor show through each other; where there is none it is transparent.
class MeshPixels final : public graphics::SPattern {
public:
    /// Throws Cancelled after a stop.
    MeshPixels(const GrMeshShading& mesh, const graphics::Matrix& toPixels, const graphics::PixelBox& box,
               const std::stop_token& stop, const graphics::Workload& work = {});

    void colorsAt(std::int32_t x, std::int32_t y, std::span<graphics::Rgba> colors) const override;
    bool isUniform() const override { return false; }

private:
    class Painter;

    std::size_t indexOf(std::int32_t x, std::int32_t y) const {
        return static_cast<std::size_t>(y - box_.top) * box_.width() + (x - box_.left);
    }

    graphics::PixelBox box_;
    std::vector<graphics::Rgba> pixels_;
};

}  // namespace folioport::pdfreader
