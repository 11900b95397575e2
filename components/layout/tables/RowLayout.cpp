/*
 * Stacks rows into one space and says where the table goes on in the next. The caller adds rows
 * from the top; add() opens the cells that begin in the row, sets the text of those that end in it
 * and lets them push its bottom down, then keeps the row or takes it back. After the last row,
 * finish() sets the merged cells that the end of the space cuts and builds the token for the rest.
 * It needs at least one row.
 */
#include "components/layout/tables/RowLayout.h"

#include <algorithm>

#include "components/layout/tables/TableMeasures.h"

namespace folioport::layout {

bool RowLayout::add(std::size_t index, const BreakToken& from, Force force) {
    context_.checkpoint();
    const Row& row = frame_.table.rows[index];
    const Length top = rows_.empty() ? frame_.roomAtTop(index) : rows_.back().bottom;
    const Length limit = space_.height - frame_.roomBelow(index);
    const Length inside = top + frame_.roomAbove(index);
    const bool isRest = from.inner && std::ranges::any_of(row.cells, [&](const Cell& cell) {
                            return !from.innerAt(cell.column).isAtBeginning();
                        });
    // An exact height counts from the row's top, borders included, any other from inside them:
    // with top 100, 10 of room above and a height of 50, the bottom is 150 or 160. What is left of
    // a split row has no least height.
    const Length leastBottom = isRest ? inside : std::max(inside, (row.exactHeight ? top : inside) + row.height);
    if (leastBottom > limit && force == Force::nothing) return false;

    RowSlice& slice = rows_.emplace_back(RowSlice{index, top, std::max(inside, std::min(leastBottom, limit))});
    slice.clips = row.exactHeight && row.height > 0 && !isRest && leastBottom <= limit;
    openCells(slice, from);
    const bool eachHasBegun = setEndingCells(slice, limit, force);
    // A row with `cantSplit` may still go on splitting once an earlier space has split it.
    const bool maySplit = eachHasBegun && (!row.cantSplit || isRest || force != Force::nothing);
    if (force == Force::everything || (slice.bottom <= limit && (slice.complete || maySplit))) return true;
    dropLastRow();
    return false;
}

void RowLayout::openCells(RowSlice& slice, const BreakToken& from) {
    const bool followsRowAbove = rows_.size() > 1 && rows_.end()[-2].row + 1 == slice.row;
    const Length top = slice.top + frame_.roomAbove(slice.row);
    for (const PlacedCell& entry : frame_.table.rows[slice.row].placed) {
        // The slice directly above has opened these already. At the start of a space, or after a
        // repeated header, they are opened anew where the token left them.
        if (entry.firstRow < slice.row && followsRowAbove) continue;
        cells_.push_back({entry, from.innerAt(entry.cell->column), rows_.size() - 1, top});
    }
}

/// False when a cell that has something left can't place a line.
bool RowLayout::setEndingCells(RowSlice& slice, Length limit, Force force) {
    bool eachHasBegun = true;
    for (CellSlice& cell : cells_) {
        if (cell.entry.lastRow() != slice.row) continue;
        const CellStyle& style = *cell.entry.cell->style;
        Rect area = textArea(cell, limit);
        // What must stay free under the text: the cell spacing and the bottom margin.
        const Length below = limit - area.bottom();
        if (style.turn != TextTurn::none) {
            if (!slice.clips)
                slice.bottom = std::max(slice.bottom, std::min(area.y + heightOfTurnedText(cell) + below, limit));
            continue;
        }
        // A row of exact height keeps its bottom, so all of the text is set and what goes beyond
        // is cut off in its box.
        if (slice.clips) area.height = unbounded;
        cell.text = flow(cell, area, force == Force::everything);
        if (slice.clips) continue;

        slice.complete = slice.complete && !cell.text.next;
        eachHasBegun = eachHasBegun && !(cell.text.next && cell.text.boxes.empty());
        const Length end = area.y + cell.text.height + below;
        // The space after the text counts only as far as there is room, so it alone can't push a
        // row into the next space.
        slice.bottom = std::max({slice.bottom, end, std::min(end + cell.text.spaceAfter, limit)});
    }
    return eachHasBegun;
}

/// Turned text takes the height that its rows are given; where they have none, that of its longest word.
Length RowLayout::heightOfTurnedText(const CellSlice& cell) const {
    return frame_.table.rows[cell.entry.lastRow()].height > 0 ? 0 : widthsOf(cell.entry.cell->blocks, context_).minimum;
}

Rect RowLayout::textArea(const CellSlice& slice, Length bottom) const {
    const Cell& cell = *slice.entry.cell;
    const Sides<Length> margins = frame_.borders.marginsOf(slice.entry);
    const Rect area = frame_.areaOf(cell, slice.top, bottom);
    const Length top = slice.top + margins.top;
    return {area.x + (frame_.table.rightToLeft ? margins.right : margins.left), top,
            std::max(area.width - margins.left - margins.right, onePoint),
            bottom - frame_.table.cellSpacing - margins.bottom - top};
}

Flowed RowLayout::flow(const CellSlice& slice, const Rect& area, bool mustTake) const {
    const Cell& cell = *slice.entry.cell;
    const Space page{.story = Space::Story::cell,
                     .atTop = mustTake,
                     .ground = cell.style->shading ? cell.style->shading : space_.ground,
                     .paper = space_.paper,
                     .margins = space_.margins,
                     .oddPage = space_.oddPage};
    return context_.tables.flowCell(cell, slice.from, page.within(area), context_);
}

// Text that the dropped row gave to merged cells from above stays in them until finish() sets it
// anew for the shorter room.
void RowLayout::dropLastRow() {
    rows_.pop_back();
    while (!cells_.empty() && cells_.back().firstSlice == rows_.size()) cells_.pop_back();
}

std::optional<BreakToken> RowLayout::finish() {
    const RowSlice& last = rows_.back();
    BreakToken next{.row = last.complete ? last.row + 1 : last.row};
    if (next.row == frame_.table.rows.size()) return std::nullopt;

    std::vector<BreakToken> cells;
    for (CellSlice& slice : cells_) {
        const Cell& cell = *slice.entry.cell;
        if (slice.entry.lastRow() < next.row) continue;
        if (slice.entry.lastRow() > last.row && cell.style->turn == TextTurn::none) {
            slice.text = flow(slice, textArea(slice, last.bottom), false);
        }
        cells.resize(frame_.table.grid.size());
        // A cell that is done gets a token behind its last block, for an empty one would start it
        // again.
        cells[cell.column] = slice.text.next.value_or(BreakToken{.block = cell.blocks.size()});
    }
    if (!cells.empty()) next.setInner(std::move(cells));
    return next;
}

}  // namespace folioport::layout
