#pragma once

#include <array>
#include <memory>

#include "components/pdfreader/cmaps/RangeMap.h"
#include "components/pdfreader/objects/ObjectCache.h"
#include "graphics/drawing/geometry.h"

namespace folioport::pdfreader {

/// The widths of a composite font, and what it has in their place for vertical writing; all in text space.
class CidMetrics {
public:
    struct Vertical {
        double advance;
        graphics::Point origin;
    };

    template <std::size_t count>
    using List = std::shared_ptr<const RangeMap<std::array<double, count>>>;

    /// The "W" and "W2" arrays that were read; many fonts may name the same.
    struct Lists {
        ObjectCache<List<1>> widths;
        ObjectCache<List<3>> verticals;
    };

    /// A list may name the same long array over and over; what lies beyond so many entries is left out.
    static constexpr std::size_t mostListed = 1 << 20;

    CidMetrics(const PdfObject& descendant, Lists& lists);

    double width(std::uint32_t cid) const;
    Vertical vertical(std::uint32_t cid) const;

private:
    double defaultWidth_;
    double defaultHeight_;
    double defaultOriginY_;
    List<1> widths_;
    List<3> verticals_;
};

}  // namespace folioport::pdfreader
