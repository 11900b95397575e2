/*
 * Carries the drawing state inwards: the context of a node starts with the transform, opacity and
 * visible box of its outer one. It keeps a pointer to that outer context, which must outlive it.
 */
#include "components/xps/drawing/Context.h"

namespace folioport::xps {

Context::Context(IKwRenderer& renderer, PageWork& work, const Box& page, const Matrix& toPage, const Context* outer)
    : renderer(renderer), work(work), toPage(toPage), visible(page), outer_(outer), depth_(outer ? outer->depth_ : 0) {}

Context::Context(const Context& outer, pugi::xml_node node)
    : renderer(outer.renderer),
      work(outer.work),
      toPage(outer.toPage),
      visible(outer.visible),
      opacity(outer.opacity),
      outer_(&outer),
      node_(node),
      depth_(outer.depth_ + 1) {}

void Context::clipTo(const Path& area, FillRule rule) {
    work.load.countDetails(area.points().size());
    // Saved once, before the first clip, so that the end of this context brings the former clip
    // back.
    if (!saved_) saved_.emplace(renderer, IKwRenderer::saved);
    graphics::clipTo(placedRenderer(), area, rule);
    visible = visible.intersection(toPage.around(area.bounds()));
}

IKwRenderer& Context::placedRenderer() const {
    graphics::setTransform(renderer, toPage);
    return renderer;
}

Box Context::visiblePartOf(const Box& box) const {
    const auto fromPage = toPage.inverse();
    // A matrix without an inverse flattens the content, so nothing of it can be seen.
    return fromPage && !visible.isEmpty() ? fromPage->around(visible).intersection(box) : Box();
}

}  // namespace folioport::xps
