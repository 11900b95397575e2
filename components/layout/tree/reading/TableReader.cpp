/*
 * Turns the elements of a table into rows of cells on a grid of columns. Cells are placed one
 * after the other; freeFromRow_ holds for each column the first row in which it is free again, so
 * cells that reach down push later ones to the right. Until addRow stores a row, the number of
 * stored rows is the index of the row being read, and the placing relies on that. Columns can be
 * added until settleColumns fixes the grid; finish must come last, as it cuts row spans to the
 * rows that exist.
 */
#include "components/layout/tree/reading/TableReader.h"

#include "components/layout/tree/reading/readStory.h"

namespace folioport::layout {
namespace {

/// Beyond this column nothing is skipped or spanned.
constexpr std::int32_t lastFreeColumn = 4'096;

PreferredWidth preferredWidthOf(pugi::xml_node node) {
    constexpr double widest = 600;
    const std::string_view text = valueOf(node, "width");
    if (const auto percent = percentOf(text); percent > 0)
        return {.unit = PreferredWidth::Unit::percent, .percent = std::min(*percent, widest)};
    if (const auto length = lengthOf(text); length > 0)
        return {.unit = PreferredWidth::Unit::length, .length = *length};
    return {};
}

// Gives 1 when the attribute has no usable number. It must not give 0, because placeCell subtracts
// 1 from a column number.
std::size_t countOf(pugi::xml_node node, const char* attribute, std::int32_t most) {
    return integerOf(valueOf(node, attribute), 1, most).value_or(1);
}

}  // namespace

TableReader::TableReader(FoReading& reading, pugi::xml_node node, const Format& format, Table& table)
    : reading_(reading), borders_(reading.formats.bordersOf(node)), format_(format), table_(table) {
    table_.width = preferredWidthOf(node);
    table_.fixed = valueOf(node, "table-layout") == "fixed";
    table_.rightToLeft = isRightToLeft(node);
    table_.alignment = choiceOf<ParagraphStyle::Alignment>(valueOf(node, "x:align"), {"start", "center", "end"});
    table_.indent = lengthOf(node, "x:indent", format.paragraph->startIndent);
    table_.cellSpacing = std::max<Length>(lengthOf(node, "x:cell-spacing"), 0);

    // The direction and the indent of a table are not those of its text.
    ParagraphStyle inCells = *format.paragraph;
    inCells.rightToLeft = false;
    inCells.startIndent = inCells.endIndent = 0;
    format_.paragraph = reading_.formats.one(inCells);
}

void TableReader::readColumn(pugi::xml_node node) {
    // The size is checked before the insertion, so a grid just below the limit can still grow by a
    // whole repeat.
    if (isSettled_ || table_.grid.size() >= lastFreeColumn) return;
    table_.grid.insert(table_.grid.end(), countOf(node, "number-columns-repeated", lastFreeColumn),
                       std::max<Length>(lengthOf(node, "column-width"), 0));
}

void TableReader::readGroups(pugi::xml_node node) {
    // One pass for each name puts the header first and the footer last, whatever their order in
    // the document.
    for (const char* name : {"table-header", "table-body", "table-footer"})
        for (const pugi::xml_node group : node.children())
            if (elementOf(group) == textHash(name)) readGroup(group);
}

void TableReader::readGroup(pugi::xml_node node) {
    const bool isHeader = elementOf(node) == "table-header"_element;
    const Format format = formatOf(node);
    // Cells that stand directly in a group form one row ahead of its other rows. Without the
    // check, every group would add an empty row.
    if (childOf(node, "table-cell")) readCells(node, format, isHeader);
    for (const pugi::xml_node row : node.children())
        if (elementOf(row) == "table-row"_element) readRow(row, format, isHeader);
}

void TableReader::readCells(pugi::xml_node node, const Format& format, bool isHeader) {
    // One attribute with "border" in its name is enough for a row to have its own borders;
    // otherwise it shares those of the table.
    const bool hasLines = node.find_attribute([](pugi::xml_attribute attribute) {
        return std::string_view(attribute.name()).find("border") != std::string_view::npos;
    });
    Row row{.borders = hasLines ? reading_.formats.bordersOf(node) : borders_,
            .height = std::max<Length>(lengthOf(node, "height", lengthOf(node, "min-height")), 0),
            .exactHeight = lengthOf(node, "height") > 0,
            .cantSplit = hasKeep(node, "keep-together"),
            .header = isHeader || isTrue(node, "x:header")};
    for (const pugi::xml_node child : node.children()) {
        if (elementOf(child) != "table-cell"_element) continue;
        Cell cell{.style = reading_.formats.ofCell(child), .width = preferredWidthOf(child)};
        const bool hasPlace =
            placeCell(cell, child, row.cells.empty() ? 0 : row.cells.back().column + row.cells.back().columnSpan);
        cell.blocks = readStory(reading_, child, reading_.formats.of(child, format));
        if (hasPlace) {
            row.cells.push_back(std::move(cell));
        } else {  // the cell in the last column takes the text; it may reach down from a row above
            // With no cell in this row yet, the last column is taken from above, so the last
            // placed cell of the previous row covers it, and firstRow leads to the row that owns
            // that cell.
            Row& owner = row.cells.empty() ? table_.rows[table_.rows.back().placed.back().firstRow] : row;
            std::ranges::move(cell.blocks, std::back_inserter(owner.cells.back().blocks));
        }
    }
    addRow(std::move(row));
}

/// False when the columns are settled and none is left.
bool TableReader::placeCell(Cell& cell, pugi::xml_node node, std::size_t from) {
    const std::size_t columns = isSettled_ ? table_.grid.size() : lastFreeColumn;
    // Column numbers count from 1, and a cell never goes back before `from`. With number 3 and
    // `from` 0 it tries column 2, then 3 if a cell from above holds column 2.
    cell.column = std::max(from, std::min(countOf(node, "column-number", lastFreeColumn), columns) - 1);
    while (isTaken(cell.column)) ++cell.column;
    if (isSettled_ && cell.column >= columns) return false;
    const std::size_t wanted = countOf(node, "number-columns-spanned", lastFreeColumn);
    // The span stops at the first taken column: a cell in column 2 that wants 3 columns gets 2
    // when column 4 is taken.
    std::size_t end = cell.column + 1;
    while (end < cell.column + wanted && end < columns && !isTaken(end)) ++end;
    cell.columnSpan = end - cell.column;
    if (end <= lastFreeColumn) cell.rowSpan = countOf(node, "number-rows-spanned", INT32_MAX);

    freeFromRow_.resize(std::max(freeFromRow_.size(), end));
    // A cell in row 5 that spans 3 rows sets 8 here, so its columns count as taken in rows 6 and
    // 7.
    std::fill_n(freeFromRow_.begin() + cell.column, cell.columnSpan, table_.rows.size() + cell.rowSpan);
    openUntil_ = std::max(openUntil_, table_.rows.size() + cell.rowSpan);
    return true;
}

void TableReader::addRow(Row row) {
    const std::size_t index = row.joinedFrom = table_.rows.size();
    row.placed.reserve(row.cells.size());
    // These pointers outlive the move of the row below, since moving a vector leaves its elements
    // where they are. No cell may be added to the row afterwards.
    for (const Cell& cell : row.cells) row.placed.push_back({&cell, index});
    if (index > 0) {
        // The row above is enough to look at, because its list already has the cells that reach
        // into it from farther up. A cell in row 2 that spans 3 rows is thus listed in rows 2, 3
        // and 4, and all three have a joinedFrom of 2 or less.
        for (const PlacedCell& above : table_.rows.back().placed)
            if (above.lastRow() >= index) row.placed.push_back(above);
        if (row.placed.size() > row.cells.size()) {
            row.joinedFrom = table_.rows.back().joinedFrom;
            std::ranges::sort(row.placed, {}, [](const PlacedCell& each) { return each.cell->column; });
        }
    }
    table_.rows.push_back(std::move(row));
}

void TableReader::settleColumns() {
    if (std::exchange(isSettled_, true)) return;
    table_.grid.resize(std::max(table_.grid.size(), freeFromRow_.size()));
    std::size_t row = 0;
    for (; row < table_.rows.size() && table_.rows[row].header; ++row) {
        // The header may end only after a row from which no cell reaches down, so that it never
        // cuts a merged cell.
        if (std::ranges::all_of(table_.rows[row].placed, [&](const PlacedCell& each) { return each.lastRow() == row; }))
            table_.headerRows = row + 1;
    }
    // When all rows so far are header rows, none of them is treated as a header.
    if (row == table_.rows.size()) table_.headerRows = 0;
}

void TableReader::finish() {
    for (std::size_t row = 0; row < table_.rows.size(); ++row)
        for (Cell& cell : table_.rows[row].cells) cell.rowSpan = std::min(cell.rowSpan, table_.rows.size() - row);
    // The spans are cut first, so that a header cell that wants more rows than there are counts as
    // ending in the last one.
    settleColumns();
    table_.rest = nullptr;
}

Table readTable(FoReading& reading, pugi::xml_node node, const Format& format) {
    Table table;
    TableReader reader(reading, node, format, table);
    for (const pugi::xml_node child : node.children())
        if (elementOf(child) == "table-column"_element) reader.readColumn(child);
    reader.readGroups(node);
    reader.finish();
    return table;
}

}  // namespace folioport::layout
