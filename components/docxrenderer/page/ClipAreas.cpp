#include "components/docxrenderer/page/ClipAreas.h"

#include "components/docxrenderer/page/DrawnPage.h"

namespace folioport::docxrenderer {

ClipArea ClipAreas::of(const std::shared_ptr<const graphics::Clip>& clip, const graphics::Box& page) {
    if (!clip) return {page};
    if (const auto known = areas_.find(clip); known != areas_.end()) return known->second;
    const ClipArea outer = of(clip->parent, page);
    bytes_ += sizeof *clip + sizeof outer + std::span(clip->path.points()).size_bytes();
    return areas_[clip] = {outer.box.intersection(toPoints.around(clip->path.bounds())),
                           outer.isRectangle && clip->path.asRectangle()};
}

}  // namespace folioport::docxrenderer
