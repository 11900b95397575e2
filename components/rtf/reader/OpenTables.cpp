#include "components/rtf/reader/OpenTables.h"

#include <algorithm>
#include <iterator>
#include <utility>

#include "components/rtf/reader/RtfReader.h"
#include "platform/text/utf8.h"

namespace folioport::rtf {
namespace {

// Cells without margins at their sides have the gap of older files.
void completeMargin(Shared<RtfRowProperty>& row, Number RtfTableProperty::*margin, Number RtfTableProperty::*unit) {
    if (((*row).*margin).has_value() && (*row).*unit != TableUnit::None) return;
    RtfRowProperty& property = row.edit();
    property.*margin = property.CellGap.value_or(0);
    property.*unit = TableUnit::Twips;
}

// Each row says anew what it is like, mostly the same as the one above. Then they share their records.
void shareRecords(Shared<RtfRowProperty>& row, const Shared<RtfRowProperty>& above) {
    std::vector<Shared<RtfCellProperty>>& cells = row.edit().Cells;
    for (std::size_t i = 0; i < std::min(cells.size(), above->Cells.size()); ++i)
        if (cells[i] == above->Cells[i]) cells[i] = above->Cells[i];
    if (row == above) row = above;
}

// A table has the margins of its last row. Rows with others hand them to their cells.
void keepMarginsOfRows(RtfTable& table) {
    const auto keep = [&](Number RtfTableProperty::*ofRow, Number RtfCellProperty::*margin,
                          Number RtfCellProperty::*unit) {
        for (RtfTableRow& row : table.Rows) {
            const Number value = (*row.Property).*ofRow;
            if (value == (*table.Property).*ofRow) continue;
            for (RtfTableCell& cell : row.Cells) {
                if (((*cell.Property).*margin).has_value()) continue;
                cell.Property.edit().*margin = value;
                cell.Property.edit().*unit = TableUnit::Twips;
            }
        }
    };
    keep(&RtfTableProperty::MarginLeft, &RtfCellProperty::MarginLeft, &RtfCellProperty::MarginLeftUnit);
    keep(&RtfTableProperty::MarginTop, &RtfCellProperty::MarginTop, &RtfCellProperty::MarginTopUnit);
    keep(&RtfTableProperty::MarginRight, &RtfCellProperty::MarginRight, &RtfCellProperty::MarginRightUnit);
    keep(&RtfTableProperty::MarginBottom, &RtfCellProperty::MarginBottom, &RtfCellProperty::MarginBottomUnit);
}

}  // namespace

OpenTables::~OpenTables() { reader_.addNesting(-std::int64_t(tables_.size())); }

void OpenTables::open(std::int64_t depth) {
    const std::int64_t missing = std::min(depth - std::int64_t(tables_.size()), reader_.nestingLeft());
    for (std::int64_t i = 0; i < missing; ++i) tables_.emplace_back();
    if (missing > 0) reader_.addNesting(missing);
}

void OpenTables::addItem(TextItem item) {
    tables_.back().definition = reader_.state().row;
    tables_.back().cell.push_back(std::move(item));
}

bool OpenTables::addToLastParagraph(RtfParagraph& paragraph) {
    OpenTable& open = tables_.back();
    TextItemContainer* cell = &open.cell;
    if (cell->empty()) {
        std::vector<RtfTableRow>& rows = open.table.Rows;
        std::vector<RtfTableCell>& cells = open.row.Cells.empty() && !rows.empty() ? rows.back().Cells : open.row.Cells;
        if (!cells.empty()) cell = &cells.back().Items;
    }
    auto* last = cell->empty() ? nullptr : std::get_if<RtfParagraph>(&cell->back());
    if (!last) return false;
    for (ParagraphItem& item : paragraph.Items) {
        const RtfChar* run = std::get_if<RtfChar>(&item);
        if (!run || !trim(run->Text).empty()) last->AddItem(std::move(item));
    }
    return true;
}

void OpenTables::addItems(TextItemContainer items) {
    TextItemContainer& cell = tables_.back().cell;
    cell.insert(cell.end(), std::make_move_iterator(items.begin()), std::make_move_iterator(items.end()));
}

void OpenTables::endCell() {
    OpenTable& open = tables_.back();
    open.definition = reader_.state().row;
    open.row.Cells.push_back({std::exchange(open.cell, {}), {}});
}

void OpenTables::endRow() {
    tables_.back().definition = reader_.state().row;
    finishRow(tables_.back());
}

// An unfinished cell ends with its row.
void OpenTables::finishRow(OpenTable& open) {
    if (!open.cell.empty()) open.row.Cells.push_back({std::exchange(open.cell, {}), {}});
    RtfTableRow row = std::exchange(open.row, {});
    completeMargin(open.definition, &RtfTableProperty::MarginLeft, &RtfTableProperty::MarginLeftUnit);
    completeMargin(open.definition, &RtfTableProperty::MarginRight, &RtfTableProperty::MarginRightUnit);
    if (!open.table.Rows.empty()) shareRecords(open.definition, open.table.Rows.back().Property);
    row.Property = open.definition;
    const std::vector<Shared<RtfCellProperty>>& definitions = open.definition->Cells;
    for (std::size_t i = 0; i < std::min(row.Cells.size(), definitions.size()); ++i)
        row.Cells[i].Property = definitions[i];
    open.table.Rows.push_back(std::move(row));
}

// Completes the innermost table with what it holds. Paragraphs that say they lie in a table, but come without a cell, a
// row or a definition, are no table.
TextItemContainer OpenTables::close() {
    OpenTable& open = tables_.back();
    TextItemContainer items;
    if (open.table.Rows.empty() && open.row.Cells.empty() && open.definition->Cells.empty()) {
        items = std::move(open.cell);
    } else {
        if (!open.cell.empty() || !open.row.Cells.empty()) finishRow(open);
        open.table.Property = RtfTableProperty(*open.definition);
        keepMarginsOfRows(open.table);
        open.table.CalculateGrid(pageTextWidth(reader_.section));
        if (RtfTableProperty& table = open.table.Property.edit(); !table.Indent.has_value()) {
            table.Indent = indentOf(table);
            table.IndentUnit = TableUnit::Twips;
        }
        items.push_back(std::move(open.table));
    }
    tables_.pop_back();
    reader_.addNesting(-1);
    return items;
}

}  // namespace folioport::rtf
