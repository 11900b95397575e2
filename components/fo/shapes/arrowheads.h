#pragma once

#include "document/model/drawings/RtfShape.h"

namespace folioport::fo {

/// A line, shortened where it would show beside the tip of a head, and its heads.
struct ArrowLine {
    graphics::Path line;
    graphics::Path solidHeads;  // to fill
    graphics::Path openHeads;   // to stroke
};

/// Lengths are points. A path that is closed gets no heads.
ArrowLine withArrowheads(const graphics::Path& path, const document::RtfShape& shape, double lineWidth);

}  // namespace folioport::fo
