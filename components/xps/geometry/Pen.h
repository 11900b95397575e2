#pragma once

#include <vector>

#include "components/xps/geometry/segments.h"
#include "components/xps/markup/Element.h"
#include "interfaces/IKwRenderer.h"

namespace folioport::xps {

/// The form of a stroke.
struct Pen {
    double thickness = 1;
    IKwRenderer::Cap startCap = IKwRenderer::flatCap;
    IKwRenderer::Cap endCap = IKwRenderer::flatCap;
    IKwRenderer::Join join = IKwRenderer::miterJoin;
    double miterLimit = 10;
    std::vector<double> dashes;  // lengths, as the thickness is one
    double dashOffset = 0;

    static Pen read(pugi::xml_node path);

    void giveTo(IKwRenderer& renderer) const;
    /// What the stroke of a line covers, to be filled by the non-zero rule. It is exact in the `visible` part of the
    /// page.
    Path outlineOf(const Path& line, const Matrix& toPage, const Box& visible) const;
};

}  // namespace folioport::xps
