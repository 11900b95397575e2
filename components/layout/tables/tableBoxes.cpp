/*
 * Turns the laid out rows into one group of boxes per row, with everything in it counted from the
 * row's corner. A row draws the cells that begin in it within this space, down to their last
 * slice: first the grounds, then the texts, then the lines. With cell spacing, cells have their
 * own borders and the table an outer one. Without it neighbours share lines, and each row draws
 * its uprights and the level line above it, the last row also the one below.
 */
#include "components/layout/tables/tableBoxes.h"

#include <algorithm>

namespace folioport::layout {
namespace {

Length shiftFor(VerticalAlignment alignment, Length free) {
    // Text higher than its cell isn't shifted, so its beginning stays in view.
    if (free <= 0) return 0;
    return alignment == VerticalAlignment::centre ? free / 2 : alignment == VerticalAlignment::bottom ? free : 0;
}

/// A picture in the line that is wider than its cell ends there, so that it doesn't cover the text beside. Text in its
/// line is all shown.
void clipWideDrawings(Boxes& text, const Rect& cell) {
    for (Box& line : text) {
        auto* group = std::get_if<Group>(&line.content);
        if (!group || !group->children) continue;
        // The cell as the line's children see it, since they count from the line's corner.
        const Rect inLine = cell.movedBy(-line.rect.x, -line.rect.y);
        const auto reachesOut = [&](const Box& box) {
            return std::holds_alternative<DrawingBox>(box.content) &&
                   (box.rect.x < inLine.x || box.rect.right() > inLine.right());
        };
        if (std::ranges::none_of(*group->children, reachesOut)) continue;
        // Only a line with a picture that reaches out is copied and gets a new list; the others
        // keep their shared one.
        Boxes children = *group->children;
        for (Box& box : children) {
            if (!reachesOut(box)) continue;
            Boxes inside{std::move(box)};
            // The picture now counts from the corner of the new group, which has the cell's area,
            // so on the page it stays where it was.
            moveBoxes(inside, -inLine.x, -inLine.y);
            box = groupBox(inLine, std::move(inside));
            std::get<Group>(box.content).clips = true;
        }
        group->children = shareBoxes(std::move(children));
    }
}

/// Makes the boxes of one row, in the coordinates of the table's space.
class RowBoxes {
public:
    RowBoxes(const TableFrame& frame, const RowLayout& layout, std::size_t index)
        : frame_(frame),
          layout_(layout),
          slice_(layout.rows()[index]),
          isFirst_(index == 0),
          isLast_(&slice_ == &layout.rows().back()) {}

    Box make(std::span<const CellSlice> cells) {
        boxes_.reserve(3 * cells.size() + 4);
        for (const CellSlice& cell : cells) addGround(cell);
        for (const CellSlice& cell : cells) addText(cell);
        for (const CellSlice& cell : cells) addOwnLines(cell);
        frame_.table.cellSpacing > 0 ? addOuterBorder() : addSharedBorders();

        const Rect rect = frame_.area(0, frame_.table.grid.size(), slice_.top, slice_.bottom);
        moveBoxes(boxes_, -rect.x, -rect.y);
        return groupBox(rect, std::move(boxes_), Group::Role::row);
    }

private:
    const RowSlice& lastSliceOf(const CellSlice& cell) const {
        const auto& rows = layout_.rows();
        // Slices follow each other row by row, so a cell from row 7 to 9 that starts in slice 2
        // ends in slice 4, or in the last one if the space ends sooner.
        return rows[std::min(cell.firstSlice + (cell.entry.lastRow() - slice_.row), rows.size() - 1)];
    }
    Rect areaOf(const CellSlice& cell) const {
        return frame_.areaOf(*cell.entry.cell, slice_.top, lastSliceOf(cell).bottom);
    }

    /// Cells beside each other in one colour share their ground, so that no seam shows between them.
    void addGround(const CellSlice& cell) {
        const auto& shading = cell.entry.cell->style->shading;
        if (!shading) return;
        const Rect area = areaOf(cell);
        // Works only while `boxes_` holds nothing but grounds, since std::get throws for another
        // kind of box. That is why make() adds all grounds before any text.
        if (!boxes_.empty() && std::get<Ground>(boxes_.back().content).color == *shading) {
            Rect& last = boxes_.back().rect;
            // Both sides are tried, as in a right-to-left table the next cell lies to the left.
            const bool areBeside = area.x == last.right() || area.right() == last.x;
            if (areBeside && area.y == last.y && area.height == last.height) {
                last = {std::min(last.x, area.x), last.y, last.width + area.width, last.height};
                return;
            }
        }
        boxes_.push_back({area, Ground{*shading}});
    }

    void addText(const CellSlice& cell) {
        const CellStyle& style = *cell.entry.cell->style;
        const RowSlice& last = lastSliceOf(cell);
        Rect area = layout_.textArea(cell, last.bottom);
        const bool turned = style.turn != TextTurn::none;
        // Turned text runs along the height of the cell, so that height becomes the width it is
        // flowed in. It is set only here, where the bottoms of all its rows are final.
        Flowed text =
            turned ? layout_.flow(cell, {area.x, area.y, std::max(area.height, onePoint), unbounded}, true) : cell.text;
        // Text that goes on in the next space stays at the top. In 100 of room, 60 of text with 10
        // after it moves by 15 when centred.
        if (!text.next)
            text.moveBy(0,
                        shiftFor(style.alignment, (turned ? area.width : area.height) - text.height - text.spaceAfter));

        if (!turned) clipWideDrawings(text.boxes, areaOf(cell).movedBy(-area.x, -area.y));
        const bool clips = last.clips && !turned && text.height > area.height;
        if (clips) {
            // The cut comes at the cell's edges, not at its margins, so the text moves by the
            // margins to keep its place in the larger area.
            const Rect whole = areaOf(cell);
            text.moveBy(area.x - whole.x, area.y - whole.y);
            area = whole;
        }
        boxes_.push_back(
            {area, Group{.children = shareBoxes(std::move(text.boxes)), .clips = clips, .turn = style.turn}});
    }

    void addOwnLines(const CellSlice& cell) {
        const CellStyle& style = *cell.entry.cell->style;
        if (style.diagonalDown) boxes_.push_back({areaOf(cell), Rule{style.diagonalDown, Rule::Course::diagonalDown}});
        if (style.diagonalUp) boxes_.push_back({areaOf(cell), Rule{style.diagonalUp, Rule::Course::diagonalUp}});
        if (frame_.table.cellSpacing > 0) addBorders(areaOf(cell), frame_.borders.around(cell.entry), boxes_);
    }

    void addOuterBorder() {
        const Length gap = frame_.table.cellSpacing;
        Sides<Border> lines = frame_.table.rows[slice_.row].borders->outer;
        // Only the outermost rows in the space have the top and bottom line; those between draw
        // the sides alone.
        if (!isFirst_) lines.top = {};
        if (!isLast_) lines.bottom = {};
        const Rect rect = frame_.area(0, frame_.table.grid.size(), slice_.top - (isFirst_ ? gap + lines.top.width : 0),
                                      slice_.bottom + (isLast_ ? gap + lines.bottom.width : 0));
        addBorders({rect.x - gap, rect.y, rect.width + 2 * gap, rect.height}, lines, boxes_);
    }

    void addSharedBorders() {
        for (const PlacedCell& entry : frame_.table.rows[slice_.row].placed) {
            const std::size_t end = entry.cell->column + entry.cell->columnSpan;
            addUpright(entry.cell->column);
            // Where a cell follows, it draws this line as its own beginning.
            if (!frame_.table.cellAt(slice_.row, end)) addUpright(end);
        }
        addLevel(slice_.row - 1, slice_.top, isFirst_, [&](std::size_t column) { return lineAbove(column); });
        if (isLast_) addLevel(slice_.row, slice_.bottom, true, [&](std::size_t column) { return lineBelow(column); });
    }

    Border lineAbove(std::size_t column) const {
        const Border line = frame_.borders.above(slice_.row, column);
        return isFirst_ ? atCut(column, &Sides<Border>::top, line) : line;
    }
    Border lineBelow(std::size_t column) const {
        return atCut(column, &Sides<Border>::bottom, frame_.borders.below(slice_.row, column));
    }

    /// A merged cell that the space's edge cuts is closed there.
    Border atCut(std::size_t column, Border Sides<Border>::*side, const Border& shared) const {
        const PlacedCell* entry = frame_.table.placedAt(slice_.row, column);
        if (!entry) return {};
        // A cell over rows 3 to 5, in a space that begins with row 4, isn't at its own top there,
        // so it is closed with its own top border instead of the line between rows 3 and 4.
        const std::size_t ownEdge = side == &Sides<Border>::top ? entry->firstRow : entry->lastRow();
        return ownEdge == slice_.row ? shared : frame_.borders.around(*entry).*side;
    }

    bool isSide(std::size_t column) const { return column == 0 || column == frame_.table.grid.size(); }

    void addUpright(std::size_t column) {
        const Border line = frame_.borders.before(slice_.row, column);
        if (!line) return;
        const std::size_t columns = frame_.table.grid.size(), beside = column == 0 ? 0 : column - 1;
        Rect rect{frame_.edge(column) - line.width / 2, slice_.top, line.width, slice_.bottom - slice_.top};
        Rule rule{line, Rule::Course::down, column == (frame_.table.rightToLeft ? 0 : columns)};
        if (isSide(column)) {
            rule.cornerAtStart = isFirst_ && areJoined(line, lineAbove(beside));
            rule.cornerAtEnd = isLast_ && areJoined(line, lineBelow(beside));
            // The line below begins at the slice's bottom, so the upright goes on by a line's
            // width to fill the corner.
            if (rule.cornerAtEnd) rect.height += line.width;
            if (hasGaps(line.kind) && !isLast_) rect.height += onePoint / 2;  // no seam shows between two rows
        } else if (isFirst_ && hasGaps(lineAbove(column).kind)) {
            // An inner upright starts beneath a top line with gaps, or it would show through them.
            rect.y += lineAbove(column).width;
            rect.height -= lineAbove(column).width;
        }
        boxes_.push_back({rect, rule});
    }

    /// Columns with the same line below `row` share one rule, which reaches over the uprights at its ends. Between two
    /// rows it ends at a line with gaps along the table's side.
    template <class LineOf>
    void addLevel(std::size_t row, Length y, bool isOuter, LineOf lineOf) {
        const std::size_t columns = frame_.table.grid.size();
        for (std::size_t first = 0, end; first < columns; first = end) {
            const Border line = lineOf(first);
            // nextEdge() must return a column past the one it gets, or the loop wouldn't end.
            end = frame_.borders.nextEdge(row, first);
            while (end < columns && lineOf(end) == line) end = frame_.borders.nextEdge(row, end);
            if (!line) continue;
            const auto reachOver = [&](std::size_t column) {
                const Border upright = frame_.borders.before(slice_.row, column);
                const bool endsThere = !isOuter && isSide(column) && hasGaps(upright.kind);
                // With an upright of 8 the rule goes 4 past the edge, or ends 4 before it.
                return endsThere ? -upright.width / 2 : upright.width / 2;
            };
            const auto isCorner = [&](std::size_t column) {
                return isOuter && isSide(column) && areJoined(line, frame_.borders.before(slice_.row, column));
            };
            // `first` and `end` count in the table's direction, but the sides of the rule from
            // left to right.
            const std::size_t left = frame_.table.rightToLeft ? end : first, right = first + end - left;
            const Rect rect = frame_.area(first, end - first, y, y + line.width);
            boxes_.push_back(
                {{rect.x - reachOver(left), y, rect.width + reachOver(left) + reachOver(right), line.width},
                 Rule{line, Rule::Course::across, y != slice_.top, isCorner(left), isCorner(right)}});
        }
    }

    const TableFrame& frame_;
    const RowLayout& layout_;
    const RowSlice& slice_;
    bool isFirst_, isLast_;
    Boxes boxes_;
};

}  // namespace

Boxes tableBoxes(const TableFrame& frame, const RowLayout& layout) {
    Boxes boxes;
    for (std::size_t index = 0; index < layout.rows().size(); ++index) {
        // The search needs the cells sorted by slice, which holds since RowLayout adds them row by
        // row and drops them only from the end.
        const auto cells = std::ranges::equal_range(layout.cells(), index, {}, &CellSlice::firstSlice);
        boxes.push_back(RowBoxes(frame, layout, index).make(cells));
    }
    return boxes;
}

}  // namespace folioport::layout
