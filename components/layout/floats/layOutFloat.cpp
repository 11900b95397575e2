/*
 * Sets what stands in a float, then places it. A drawing becomes one box and a frame's blocks are
 * flowed; both yield boxes and a size, from which placeFloat finds the rectangle. The boxes stay
 * relative to the float's own corner, and only the rectangle says where it lies.
 */
#include "components/layout/floats/layOutFloat.h"

#include "components/layout/drawings/layOutDrawing.h"
#include "components/layout/flow/BlockFlow.h"
#include "components/layout/tree/Drawing.h"

namespace folioport::layout {
namespace {

struct FloatContent {
    Boxes boxes;
    Length width = 0, height = 0;
    Length shift = 0;  // how far its left edge lies right of the place that an offset gives
};

FloatContent drawingContent(const Drawing& drawing, const Float& source, const Space& space,
                            const LayoutContext& context) {
    const auto size = [&](const std::optional<Float::RelativeSize>& relative, auto reference, Length own) -> Length {
        const Length whole = relative ? reference(relative->of, source, space) : 0;
        // Falls back on the drawing's own size when the reference or the percentage isn't above 0.
        // 50 percent of 6000 gives 3000.
        return whole > 0 && relative->percent > 0 ? std::llround(relative->percent / 100 * whole) : own;
    };
    const Box box = layOutDrawing(drawing, size(source.width, referenceWidth, drawing.width),
                                  size(source.height, referenceHeight, drawing.height), context);
    return {{box}, box.rect.width, box.rect.height};
}

FloatContent frameContent(const Frame& frame, const Space& space, const LayoutContext& context) {
    const bool isTable = frame.blocks.size() == 1 && std::holds_alternative<Table>(frame.blocks.front());
    Space room{.width = space.width, .ground = space.ground};
    if (!isTable)
        room.width = frame.width ? *frame.width : std::min(widthsOf(frame.blocks, context).preferred, space.width);

    Flowed flowed = flowBlocks(frame.blocks, {}, room, context);
    if (isTable) {
        const Rect bounds = boundsOf(flowed.boxes);
        // A table may begin left or right of 0. One that reaches from -100 to 900 is moved to 0 to
        // 1000, and its shift of -100 is handed back for the placing.
        moveBoxes(flowed.boxes, -bounds.x, 0);
        return {std::move(flowed.boxes), bounds.width, flowed.height, bounds.x};
    }
    const Length height = frame.exactHeight ? frame.height : std::max(frame.height, flowed.height + flowed.spaceAfter);
    return {std::move(flowed.boxes), room.width, height, frame.dropCapInMargin ? -room.width : 0};
}

}  // namespace

Box layOutFloat(const Float& source, const AnchorPlace& anchor, const Space& space, const Exclusions& others,
                const LayoutContext& context) {
    const auto* frame = std::get_if<Frame>(&source.content);
    FloatContent content = frame ? frameContent(*frame, space, context)
                                 : drawingContent(*std::get<0>(source.content), source, space, context);
    Rect rect = placeFloat(source, content.width, content.height, anchor, space, others);
    // Alignments work with the finished width and need no shift. A float that is among the others
    // keeps the place it has, so a shift would move it a second time.
    if (source.horizontal.alignment == Position::Alignment::offset && !others.find(source)) rect.x += content.shift;
    return {rect, FloatBox{&source, std::make_shared<const Boxes>(std::move(content.boxes))}};
}

}  // namespace folioport::layout
