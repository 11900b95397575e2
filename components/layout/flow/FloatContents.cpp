/*
 * Sets the content of a float when it is first asked for and hands out the stored result for the
 * same float and width until endPage. The boxes are shared, so whoever keeps the pointer can use
 * them beyond that, while the reference that is returned ends with the page.
 */
#include "components/layout/flow/FloatContents.h"

#include "components/layout/flow/flowBlocks.h"
#include "components/layout/flow/layOutDrawing.h"
#include "components/layout/flow/layOutFloat.h"
#include "components/layout/tree/Drawing.h"

namespace folioport::layout {
namespace {

FloatContent drawingContent(const Drawing& drawing, const Float& source, const Space& space,
                            const LayoutContext& context) {
    const auto size = [&](const std::optional<Float::RelativeSize>& relative, auto reference, Length own) -> Length {
        const Length whole = relative ? reference(relative->of, source, space) : 0;
        // Rounded to whole units: 40 percent of 5000 gives 2000. Without a usable reference the
        // drawing keeps its own size.
        return whole > 0 && relative->percent > 0 ? std::llround(relative->percent / 100 * whole) : own;
    };
    const Box box = layOutDrawing(drawing, size(source.width, referenceWidth, drawing.width),
                                  size(source.height, referenceHeight, drawing.height), context);
    return {shareBoxes({box}), box.rect.width, box.rect.height};
}

FloatContent frameContent(const Frame& frame, const Space& space, const LayoutContext& context) {
    const bool isTable = frame.blocks.size() == 1 && std::holds_alternative<Table>(frame.blocks.front());
    Space room{.width = space.width, .ground = space.ground};
    if (!isTable) {
        room.width = frame.width ? *frame.width : std::min(widthsOf(frame.blocks, context).preferred, space.width);
        // Without this, the borders of a frame with little text would end above the height that
        // the frame states.
        room.leastBottom = frame.height;
    }

    Flowed flowed = flowBlocks(frame.blocks, {}, room, context);
    if (isTable) {
        const Rect bounds = boundsOf(flowed.boxes);
        // The boxes must begin at 0 because the float's rectangle places them; where the table
        // really began is kept as the shift.
        moveBoxes(flowed.boxes, -bounds.x, 0);
        return {shareBoxes(std::move(flowed.boxes)), bounds.width, flowed.height, bounds.x};
    }
    // An exact height holds even when the text is higher. Otherwise it is a minimum: 600 with text
    // of 700 and a space after of 100 gives 800.
    const Length height = frame.exactHeight ? frame.height : std::max(frame.height, flowed.height + flowed.spaceAfter);
    return {shareBoxes(std::move(flowed.boxes)), room.width, height, frame.dropCapInMargin ? -room.width : 0};
}

}  // namespace

const FloatContent& FloatContents::of(const Float& source, const Space& space, const LayoutContext& context) {
    const std::pair key(&source, space.width);
    if (const auto known = known_.find(key); known != known_.end()) return known->second;
    const auto* frame = std::get_if<Frame>(&source.content);
    FloatContent content = frame ? frameContent(*frame, space, context)
                                 : drawingContent(*std::get<0>(source.content), source, space, context);
    // Stored only when it is complete. Entries of a map stay where they are when others are added,
    // so references handed out earlier remain valid.
    return known_[key] = std::move(content);
}

}  // namespace folioport::layout
