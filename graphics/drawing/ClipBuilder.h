#pragma once

#include <unordered_map>

#include "graphics/drawing/Clip.h"

namespace folioport::graphics {

/// Makes the clips of a page, so that one which is sent again is the node that it was before.
class ClipBuilder {
public:
    /// Throws Failure when the list would grow too long.
    std::shared_ptr<const Clip> intersect(const std::shared_ptr<const Clip>& parent, Path path, FillRule rule);
    void forget();

private:
    std::unordered_map<std::size_t, std::shared_ptr<const Clip>> known_;  // by the hash of their content
    std::size_t knownPoints_ = 0;
};

}  // namespace folioport::graphics
