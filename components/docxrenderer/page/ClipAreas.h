#pragma once

#include <memory>
#include <unordered_map>

#include "graphics/drawing/Clip.h"

namespace folioport::docxrenderer {

/// What a clip lets through of the page, in points.
struct ClipArea {
    graphics::Box box;
    bool isRectangle = true;  // all of the box shows

    /// Leaves what shows of a box; false when that is nothing.
    bool crop(graphics::Box& other) const {
        if (!other.isFinite()) return false;
        other = other.intersection(box);
        return !other.isEmpty();
    }
};

/// Measures each clip of a page once.
class ClipAreas {
public:
    ClipArea of(const std::shared_ptr<const graphics::Clip>& clip, const graphics::Box& page);
    /// About what the clips take that it has measured, and keeps alive.
    std::size_t bytes() const { return bytes_; }

private:
    std::size_t bytes_ = 0;
    std::unordered_map<std::shared_ptr<const graphics::Clip>, ClipArea> areas_;
};

}  // namespace folioport::docxrenderer
