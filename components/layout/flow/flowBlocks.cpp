#include "components/layout/flow/flowBlocks.h"

#include <algorithm>

#include "components/layout/flow/flowBlock.h"
#include "components/layout/flow/keeps.h"
#include "components/layout/tables/flowTable.h"

namespace folioport::layout {
namespace {

bool isLineOrRow(const Box& box) {
    const auto* group = std::get_if<Group>(&box.content);
    return group && group->role != Group::Role::other;
}

/// One try at filling a space, block by block.
class BlockFlow {
public:
    /// A float that lies over what was set before its anchor's block.
    struct Covering {
        PlacedFloat placed;
        std::size_t block = 0;
    };

    BlockFlow(const Story& blocks, const Space& space, const LayoutContext& context)
        : blocks_(blocks), space_(space), context_(context), floats_(space.floats) {}

    /// Sets the blocks before `end`.
    Flowed flow(BreakToken token, std::size_t end) {
        for (; token.block < end && !flowed_.next && blocks_.has(token.block);
             token = {.block = token.block + 1, .cause = token.cause}) {
            if (isHiddenCellEnd(token.block)) continue;
            const Mark mark = markAt(token);
            Flowed piece = flowAt(mark, floats_, space_.height, space_.atTop && !mark.hasText);
            const bool staysOut = piece.boxes.empty() && piece.next && piece.next->cause == BreakToken::Cause::full;
            if (staysOut && breakInsideKeptBlocks()) break;
            add(std::move(piece), mark);
        }
        if (!flowed_.next && token.block == end && blocks_.has(end))
            flowed_.next = {.block = end, .cause = BreakToken::Cause::full};
        return std::move(flowed_);
    }

    const std::vector<Covering>& covering() const { return covering_; }

private:
    /// How things stand before a block, so that the flow can go back there.
    struct Mark {
        BreakToken token;
        Length top = 0, overhang = 0, spaceAfter = 0;
        bool hasText = false;
        std::size_t floatsAround = 0, boxCount = 0, floatCount = 0;
        std::optional<Length> lastLineTop;  // of the block, once it is set and has a line or row
    };

    Mark markAt(const BreakToken& token) const {
        return {token,    flowed_.height,       flowed_.overhang,     flowed_.spaceAfter,
                hasText_, floats_.all().size(), flowed_.boxes.size(), flowed_.floats.size()};
    }

    void goBackTo(const Mark& mark) {
        flowed_.height = mark.top;
        flowed_.overhang = mark.overhang;
        flowed_.spaceAfter = mark.spaceAfter;
        flowed_.boxes.resize(mark.boxCount);
        flowed_.floats.resize(mark.floatCount);
        std::erase_if(covering_, [&](const Covering& found) { return found.block >= mark.token.block; });
    }

    Flowed flowAt(const Mark& mark, const Exclusions& floats, Length bottom, bool mustTake) const {
        const Slot slot{mark.top, mark.top + mark.spaceAfter, bottom, mustTake, floats};
        return flowBlock(blocks_, mark.token, !mark.hasText, slot, space_, context_);
    }

    /// The empty paragraph that must follow a nested table has no height.
    bool isHiddenCellEnd(std::size_t index) const {
        if (space_.story != Space::Story::cell || index == 0 || blocks_.has(index + 1)) return false;
        const auto* paragraph = std::get_if<Paragraph>(&blocks_[index]);
        return paragraph && isEmpty(*paragraph) && std::holds_alternative<Table>(blocks_[index - 1]);
    }

    void add(Flowed piece, Mark mark) {
        flowed_.next = std::move(piece.next);
        if (piece.boxes.empty()) return;
        for (const PlacedFloat& placed : piece.floats) addFloat(placed, mark.token.block);

        const auto lastLine = std::find_if(piece.boxes.rbegin(), piece.boxes.rend(), isLineOrRow);
        hasText_ = hasText_ || lastLine != piece.boxes.rend();
        if (lastLine != piece.boxes.rend()) mark.lastLineTop = lastLine->rect.y;
        if (keepsWithNext(blocks_[mark.token.block])) {
            kept_.push_back(std::move(mark));
        } else {
            kept_.clear();
        }

        flowed_.height = piece.height;
        flowed_.overhang = piece.overhang;
        flowed_.spaceAfter = piece.spaceAfter;
        std::ranges::move(piece.boxes, std::back_inserter(flowed_.boxes));
    }

    void addFloat(const PlacedFloat& placed, std::size_t block) {
        flowed_.floats.push_back(placed);
        if (!floats_.add(placed)) return;

        const auto isCovered = [&](const Box& box) {
            return isLineOrRow(box) && std::get<Group>(box.content).role != Group::Role::row &&
                   wrapsTextIn(placed, box.rect);
        };
        if (std::ranges::any_of(flowed_.boxes, isCovered)) covering_.push_back({placed, block});
    }

    /// A block has found no room, so the ends of those that keep with it leave too. False when there are none, or when
    /// that would empty the column.
    bool breakInsideKeptBlocks() {
        for (auto mark = kept_.rbegin(); mark != kept_.rend(); ++mark) {
            if (!mark->lastLineTop) continue;
            Flowed rest = flowAt(*mark, floats_.first(mark->floatsAround), *mark->lastLineTop, false);
            if (!rest.boxes.empty() && rest.next) {
                goBackTo(*mark);
                add(std::move(rest), *mark);
                return true;
            }
        }
        if (kept_.empty() || (space_.atTop && !kept_.front().hasText)) return false;
        goBackTo(kept_.front());
        flowed_.next = kept_.front().token;
        flowed_.next->cause = BreakToken::Cause::full;
        return true;
    }

    const Story& blocks_;
    const Space& space_;
    const LayoutContext& context_;
    Flowed flowed_;
    Exclusions floats_;
    bool hasText_ = false;
    std::vector<Mark> kept_;  // the blocks that keep with the next one, up to here
    std::vector<Covering> covering_;
};

/// Floats that cover earlier lines are fixed, and all is set again around them. When that pushes an anchor out, the
/// space ends before the anchor's block.
Flowed flowAroundFloats(const Story& blocks, const BreakToken& from, const Space& space, const LayoutContext& context) {
    constexpr int mostTries = 3;
    std::vector<BlockFlow::Covering> fixed;
    std::size_t end = SIZE_MAX;
    for (int tries = 1;; ++tries) {
        Space room = space;
        for (const auto& [placed, block] : fixed) {
            if (block < end) room.floats.add(placed);
        }
        BlockFlow flow(blocks, room, context);
        Flowed flowed = flow.flow(from, end);

        const std::size_t formerEnd = end;
        for (const auto& [placed, block] : fixed) {
            if (std::ranges::find(flowed.floats, placed) == flowed.floats.end()) end = std::min(end, block);
        }
        if (tries == mostTries || (end == formerEnd && flow.covering().empty())) return flowed;
        if (end == formerEnd) fixed.insert(fixed.end(), flow.covering().begin(), flow.covering().end());
    }
}

ContentWidths widthsOfFloat(const Float& source, const LayoutContext& context) {
    const auto* frame = std::get_if<Frame>(&source.content);
    if (!frame) return {};
    return frame->width ? ContentWidths{*frame->width, *frame->width} : widthsOf(frame->blocks, context);
}

}  // namespace

void Flowed::moveBy(Length dx, Length dy) {
    moveBoxes(boxes, dx, dy);
    for (PlacedFloat& placed : floats) placed.rect = placed.rect.movedBy(dx, dy);
    height += dy;
}

Flowed flowBlocks(const Story& blocks, const BreakToken& from, const Space& space, const LayoutContext& context) {
    Flowed flowed = flowAroundFloats(blocks, from, space, context);
    if (space.story != Space::Story::cell) return flowed;

    for (const auto& [source, rect] : flowed.floats) {  // a cell grows around the floats that are placed from it
        if (source->wrap != Float::Wrap::none && source->inCell && rect.bottom() > flowed.height + flowed.spaceAfter) {
            flowed.height = std::max(flowed.height, std::min(rect.bottom(), space.height));
            flowed.spaceAfter = 0;
        }
    }
    return flowed;
}

ContentWidths widthsOf(const Blocks& blocks, const LayoutContext& context) {
    ContentWidths widest;
    for (const Block& block : blocks) {
        context.checkpoint();
        ContentWidths widths;
        if (const auto* paragraph = std::get_if<Paragraph>(&block)) {
            widths = widthsOf(*context.paragraphs.shaped(*paragraph, context));
        } else if (const auto* table = std::get_if<Table>(&block)) {
            widths = widthsOf(*table, context);
        } else {
            widths = widthsOfFloat(*std::get<std::shared_ptr<const Float>>(block), context);
        }
        widest = {std::max(widest.minimum, widths.minimum), std::max(widest.preferred, widths.preferred)};
    }
    return widest;
}

}  // namespace folioport::layout
