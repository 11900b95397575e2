#pragma once

#include "components/pdfreader/cmaps/RangeMap.h"
#include "graphics/drawing/geometry.h"

namespace folioport::pdfreader {

class PdfObject;

/// The widths of a composite font, and what it has in their place for vertical writing; all in text space.
class CidMetrics {
public:
    struct Vertical {
        double advance;
        graphics::Point origin;
    };

    CidMetrics(const PdfObject& descendant, bool isVertical);

    double width(std::uint32_t cid) const;
    Vertical vertical(std::uint32_t cid) const;

private:
    double defaultWidth_;
    double defaultHeight_;
    double defaultOriginY_;
    RangeMap<std::array<double, 1>> widths_;
    RangeMap<std::array<double, 3>> verticals_;
};

}  // namespace folioport::pdfreader
