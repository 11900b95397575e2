#pragma once

#include <cstddef>
#include <memory>
#include <vector>

#include "graphics/drawing/Path.h"

namespace folioport::graphics {

/// The last of an immutable list of clips, which all hold together. A clip that a page sends again is the same node, so
/// takers compare pointers. No clip is an empty pointer.
struct Clip {
    /// Longer lists are refused: no page needs them, and each node frees its parent recursively.
    static constexpr std::size_t maximumDepth = 2000;

    std::shared_ptr<const Clip> parent;
    Path path;  // in page coordinates; an empty one hides all
    FillRule rule = FillRule::nonZero;
    std::size_t depth = 1;  // the length of the list
};

/// The nodes that lead from `outer` (not included) to `clip`, outermost first; all nodes when `outer` isn't in the
/// list. `continued` tells which of the two it is.
struct ClipSteps {
    bool continued = false;
    std::vector<const Clip*> nodes;
};
ClipSteps clipSteps(const Clip* outer, const Clip* clip);

}  // namespace folioport::graphics
