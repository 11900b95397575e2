/*
 * Works out where the column edges of a table lie in a space, and how much room borders and
 * spacing take around its rows. The constructor first finds how far the table stands out past the
 * text on both sides, then asks the shared measures for column widths in that room and adds them
 * up into edges. The areas are read off these edges, which therefore number one more than the
 * columns.
 */
#include "components/layout/tables/TableFrame.h"

#include <numeric>

#include "components/layout/tables/TableMeasures.h"

namespace folioport::layout {

TableFrame::TableFrame(const Table& table, std::size_t row, const Space& space, const LayoutContext& context)
    : table(table), borders(table) {
    // By the older rules it is the text of the outer cells that stands at the margins, by the newer the border.
    const std::vector<Cell>& cells = table.rows.front().cells;
    const bool textAtMargins = context.settings.mode < 15 && space.story != Space::Story::cell && !cells.empty();
    const Length before = textAtMargins ? cells.front().style->margins.left : -borders.before(0, 0).width / 2;
    const Length after =
        textAtMargins ? cells.back().style->margins.right : -borders.before(0, table.grid.size()).width / 2;

    const bool atStart = table.alignment == ParagraphStyle::Alignment::start;
    const Length indent = atStart ? table.indent : 0, textWidth = space.width + before + after;
    const bool onPaper = space.paper.width > 0 && space.story != Space::Story::cell;
    // However large the indent, a quarter of the width stays available.
    const TableRoom room{textWidth, std::max(textWidth - indent, textWidth / 4),
                         (onPaper ? space.paper.right() : space.width) - indent + before};
    const std::vector<Length>& widths = context.tables.widthsOf(table, row, room, context);

    const Length free = textWidth - std::accumulate(widths.begin(), widths.end(), Length(0));
    // With a left margin of 10 and no indent, the table starts at -10, so that its text stands at
    // 0.
    Length x = (atStart ? indent : table.alignment == ParagraphStyle::Alignment::centre ? free / 2 : free) - before;
    const auto addEdge = [&] { edges_.push_back(table.rightToLeft ? space.width - x : x); };
    addEdge();
    for (const Length width : widths) {
        x += width;
        addEdge();
    }
}

Rect TableFrame::area(std::size_t column, std::size_t count, Length top, Length bottom) const {
    // In a right-to-left table the edges fall as the columns rise, so either of the two may be the
    // left one.
    const auto [left, right] = std::minmax(edges_[column], edges_[column + count]);
    return {left, top, right - left, bottom - top};
}

Rect TableFrame::areaOf(const Cell& cell, Length top, Length bottom) const {
    const Rect whole = area(cell.column, cell.columnSpan, top, bottom);
    const Length gap = table.cellSpacing;
    return {whole.x + gap, whole.y + gap, std::max<Length>(whole.width - 2 * gap, 0),
            std::max<Length>(whole.height - 2 * gap, 0)};
}

Length TableFrame::roomAtTop(std::size_t row) const {
    // With spacing the table has an outer border of its own, which stands above the first row.
    return table.cellSpacing > 0 ? table.rows[row].borders->outer.top.width + table.cellSpacing : 0;
}

Length TableFrame::roomAbove(std::size_t row) const { return borders.widestAbove(row) + table.cellSpacing; }

Length TableFrame::roomBelow(std::size_t row) const { return borders.widestBelow(row) + table.cellSpacing; }

}  // namespace folioport::layout
