/*
 * Finds which clips must be added to get from one clip list to another, by walking up the parents.
 */
#include "graphics/drawing/Clip.h"

namespace folioport::graphics {

ClipSteps clipSteps(const Clip* outer, const Clip* clip) {
    ClipSteps steps;
    for (; clip && clip != outer; clip = clip->parent.get()) steps.nodes.push_back(clip);
    // Also true for an empty `outer`, as the walk then ends at the empty pointer.
    steps.continued = clip == outer;
    std::ranges::reverse(steps.nodes);
    return steps;
}

}  // namespace folioport::graphics
