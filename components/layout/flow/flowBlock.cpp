#include "components/layout/flow/flowBlock.h"

#include "components/layout/flow/layOutFloat.h"
#include "components/layout/tables/flowTable.h"

namespace folioport::layout {
namespace {

using Cause = BreakToken::Cause;

Flowed nothingFits(BreakToken from, Cause cause = Cause::full) {
    from.cause = cause;
    return {.next = std::move(from)};
}

/// Runs `flow` in a space of its own that begins at `top`.
template <class Flow>
Flowed flowBelow(Length top, const Slot& slot, Space space, Flow flow) {
    space.floats = slot.floats;
    space.atTop = slot.mustTake;
    space.spaceAbove = 0;
    Flowed flowed = flow(space.within({0, top, space.width, slot.bottom - top}));
    flowed.moveBy(0, top);
    return flowed;
}

/// Whether the block is a paragraph that begins a page, or floats in front of one.
bool beginsPage(const Story& blocks, std::size_t index) {
    const bool floats = std::holds_alternative<std::shared_ptr<const Float>>(blocks[index]);
    const auto* paragraph = std::get_if<Paragraph>(floats ? nextInFlow(blocks, index) : &blocks[index]);
    return paragraph && paragraph->style->pageBreakBefore;
}

Flowed flowAsParagraph(const Story& blocks, const BreakToken& from, bool isFirst, const Slot& slot, const Space& space,
                       const LayoutContext& context) {
    const Neighbours paragraph(blocks, from.block);
    Length gap = 0;
    if (from.text == TextPosition{}) {
        gap = isFirst ? spaceAtTop(paragraph, from.cause, space, context.settings)
                      : spaceBetween(slot.anchorTop - slot.top, paragraph, space, context.settings);
    }
    Flowed flowed = flowParagraph(paragraph, from.text, gap, slot, space, context);
    if (flowed.next) flowed.next->block += from.block;
    return flowed;
}

/// A table stands beside floats only where they leave it its whole width.
Flowed flowAsTable(const Table& table, const BreakToken& from, const Slot& slot, const Space& space,
                   const LayoutContext& context) {
    const auto flowAt = [&](Length top) {
        return flowBelow(top, slot, space, [&](const Space& room) { return flowTable(table, from, room, context); });
    };
    Flowed flowed = flowAt(slot.anchorTop);
    if (!flowed.boxes.empty() && !slot.floats.all().empty()) {
        const Rect bounds = boundsOf(flowed.boxes);
        Rect head{bounds.x, slot.anchorTop, bounds.width, std::max<Length>(flowed.boxes.front().rect.height, 1)};
        while (slot.floats.touches(head)) head.y = slot.floats.nextChange(head);
        const bool givesUpWrapping = slot.mustTake && head.bottom() > slot.bottom;
        if (head.y > slot.anchorTop && !givesUpWrapping) flowed = flowAt(head.y);
    }
    if (flowed.next) {
        flowed.next->block = from.block;
        flowed.next->cause = Cause::full;
    }
    return flowed;
}

Flowed flowAsOrdinaryText(const Frame& frame, const BreakToken& from, const Slot& slot, const Space& space,
                          const LayoutContext& context) {
    const BreakToken inside = from.innerAt(0);
    Flowed flowed = flowBelow(slot.anchorTop, slot, space,
                              [&](const Space& room) { return flowBlocks(frame.blocks, inside, room, context); });
    if (!flowed.next) return flowed;
    BreakToken next{.block = from.block, .cause = flowed.next->cause};
    next.setInner({*flowed.next});
    flowed.next = std::move(next);
    return flowed;
}

/// The height of so many lines of the paragraph that a drop cap begins.
std::optional<Length> dropCapHeight(const Frame& frame, const Story& blocks, std::size_t index, const Space& space,
                                    const LayoutContext& context) {
    const auto* text = blocks.has(index + 1) ? std::get_if<Paragraph>(&blocks[index + 1]) : nullptr;
    if (frame.dropCapLines <= 0 || !text) return std::nullopt;
    const LineSpace room{.width = space.width, .gridPitch = space.gridPitch};
    return frame.dropCapLines * setLine(*context.paragraphs.shaped(*text, context), {}, room, context).box.rect.height;
}

/// Whether a float that others push down would lie over one of them, since the page ends there.
bool findsNoPlace(const Box& box, const Exclusions& others) {
    const auto [source, rect] = placedOf(box);
    const auto isInTheWay = [&](const PlacedFloat& other) {
        return rect.overlaps(other.rect) && !(source->mayOverlap && other.source->mayOverlap);
    };
    return std::ranges::any_of(others.all(), isInTheWay) && !others.find(*source);
}

Flowed flowAsFloat(const Float& source, const Story& blocks, const BreakToken& from, const Slot& slot,
                   const Space& space, const LayoutContext& context) {
    const auto* frame = std::get_if<Frame>(&source.content);
    if (frame && from.inner) return flowAsOrdinaryText(*frame, from, slot, space, context);

    Box box = layOutFloat(source, {slot.anchorTop, {0, slot.anchorTop}}, space, slot.floats, context);
    if (frame && space.story == Space::Story::body) {
        const bool movesWithText = source.vertical.from == Position::From::text;
        const Length tallest = movesWithText ? space.margins.height : space.paper.height;
        if (box.rect.height > tallest) return flowAsOrdinaryText(*frame, from, slot, space, context);
        if (movesWithText && !slot.mustTake && slot.anchorTop + box.rect.height > slot.bottom) return nothingFits(from);
        const bool isFirst = slot.floats.all().size() == space.floats.all().size();
        if (movesWithText && !isFirst && findsNoPlace(box, slot.floats)) return nothingFits(from);
    }
    if (frame) box.rect.height = dropCapHeight(*frame, blocks, from.block, space, context).value_or(box.rect.height);
    return {.boxes = {box}, .height = slot.top, .spaceAfter = slot.anchorTop - slot.top, .floats = {placedOf(box)}};
}

}  // namespace

Flowed flowBlock(const Story& blocks, const BreakToken& from, bool isFirst, const Slot& slot, const Space& space,
                 const LayoutContext& context) {
    const Block& block = blocks[from.block];
    const bool isBegun = from.text != TextPosition{} || from.inner;
    const bool atPageTop =
        isFirst && (space.atTop || from.cause == Cause::pageBreak || from.cause == Cause::pageBreakBefore);
    if (!isBegun && !atPageTop && space.story == Space::Story::body && beginsPage(blocks, from.block))
        return nothingFits(from, Cause::pageBreakBefore);
    if (std::holds_alternative<Paragraph>(block)) return flowAsParagraph(blocks, from, isFirst, slot, space, context);
    if (const auto* table = std::get_if<Table>(&block)) return flowAsTable(*table, from, slot, space, context);
    return flowAsFloat(*std::get<std::shared_ptr<const Float>>(block), blocks, from, slot, space, context);
}

}  // namespace folioport::layout
