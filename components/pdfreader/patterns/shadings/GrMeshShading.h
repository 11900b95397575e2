#pragma once

#include "components/pdfreader/patterns/GrShading.h"
#include "components/pdfreader/patterns/shadings/ShadingColors.h"

namespace folioport::pdfreader {

class MeshCutter;

/// A shading that is painted as triangles with a shade at each corner: a mesh, or a function of two inputs.
class GrMeshShading : public GrShading {
public:
    /// Gives the triangles in the order of painting.
    virtual void cut(MeshCutter& cutter) const = 0;
    /// Around all triangles, in the shading's space.
    virtual graphics::Box bounds() const = 0;
    /// Unless it is empty, the first number of a corner's shade is a place in it, and the others don't count.
    virtual std::span<const Shade> ramp() const { return {}; }

    bool needsPixels() const final { return true; }

protected:
    /// A larger mesh is cut short.
    static constexpr std::size_t mostBytes = 64 << 20;
};

}  // namespace folioport::pdfreader
