#pragma once

#include <optional>

#include "components/xps/drawing/PageWork.h"
#include "components/xps/geometry/segments.h"
#include "graphics/drawing/commands.h"

namespace folioport::xps {

/// Where and how an element draws. What it changes of the renderer's state ends with it, as far as others depend on
/// that: whoever paints sets transform, brush and pen.
class Context {
public:
    /// For a whole page, whose size is in millimetres.
    Context(IKwRenderer& renderer, PageWork& work, const Box& page, const Matrix& toPage,
            const Context* outer = nullptr);
    /// One level deeper, for the content of `node`.
    Context(const Context& outer, pugi::xml_node node);

    bool isTooDeep() const { return depth_ > deepestLevel; }
    bool liesWithin(pugi::xml_node node) const { return node_ == node || (outer_ && outer_->liesWithin(node)); }

    void transformBy(const Matrix& matrix) { toPage = matrix.then(toPage); }
    void clipTo(const Path& area, FillRule rule = FillRule::nonZero);
    /// The renderer, with the transform of this level.
    IKwRenderer& placedRenderer() const;
    /// A box around what may be seen of the box, in this level's coordinates; empty when that is nothing.
    Box visiblePartOf(const Box& box) const;

    IKwRenderer& renderer;
    PageWork& work;
    Matrix toPage;
    Box visible;  // on the page, around what the clips leave
    double opacity = 1;

private:
    static constexpr int deepestLevel = 256;

    const Context* outer_;
    pugi::xml_node node_;
    int depth_;
    std::optional<graphics::CommandGroup> saved_;  // from the first clip on
};

}  // namespace folioport::xps
