/*
 * Turns a table element into a `Table` whose cells have settled columns and spans. `readTable`
 * makes one `TableReader`, whose `read` takes the table's own attributes, then the columns, then
 * the header, body and footer rows. Each row places its cells from left to right, while
 * `freeFromRow_` remembers the columns that cells from rows above still hold. The number of
 * finished rows serves as the index of the row being read, so a row joins the table only once its
 * cells are complete.
 */
#include "components/layout/tree/reading/readTable.h"

#include "components/layout/tree/reading/readStory.h"

namespace folioport::layout {
namespace {

/// Beyond this column nothing is skipped or spanned.
constexpr std::int32_t lastFreeColumn = 4'096;

// An empty optional compares as less than 0, so unreadable text falls through together with zero
// and negative numbers. A percentage is cut at 600: "900%" gives 600.
PreferredWidth preferredWidthOf(pugi::xml_node node) {
    constexpr double widest = 600;
    const std::string_view text = valueOf(node, "width");
    if (const auto percent = percentOf(text); percent > 0)
        return {.unit = PreferredWidth::Unit::percent, .percent = std::min(*percent, widest)};
    if (const auto length = lengthOf(text); length > 0)
        return {.unit = PreferredWidth::Unit::length, .length = *length};
    return {};
}

// Missing and unreadable counts become 1, and so do 0 and negative ones, so a caller can subtract
// 1 without wrapping around.
std::size_t countOf(pugi::xml_node node, const char* attribute, std::int32_t most) {
    return integerOf(valueOf(node, attribute), 1, most).value_or(1);
}

class TableReader {
public:
    TableReader(FoReading& reading, pugi::xml_node node)
        : reading_(reading), node_(node), borders_(reading.formats.bordersOf(node)) {}

    Table read(const Format& format);

private:
    void readColumns();
    void readRows(std::string_view groupName, const Format& format);
    void readRow(pugi::xml_node node, const Format& format, bool isHeader);
    Cell placeCell(pugi::xml_node node, std::size_t from);
    // A column is held while its first free row lies below the current one. A cell in row 0 that
    // spans 2 rows stores 2: taken in row 1 (2 > 1), free in row 2.
    bool isTaken(std::size_t column) const {
        return column < freeFromRow_.size() && freeFromRow_[column] > table_.rows.size();
    }

    FoReading& reading_;
    pugi::xml_node node_;
    const TableBorders* borders_;
    Table table_;
    std::vector<std::size_t> freeFromRow_;  // for each column
};

Table TableReader::read(const Format& format) {
    table_.width = preferredWidthOf(node_);
    table_.fixed = valueOf(node_, "table-layout") == "fixed";
    table_.rightToLeft = isRightToLeft(node_);
    table_.alignment = choiceOf<ParagraphStyle::Alignment>(valueOf(node_, "x:align"), {"start", "center", "end"});
    table_.indent = lengthOf(node_, "x:indent", format.paragraph->startIndent);
    table_.cellSpacing = std::max<Length>(lengthOf(node_, "x:cell-spacing"), 0);
    readColumns();

    // The direction and the indent of a table are not those of its text.
    ParagraphStyle inCells = *format.paragraph;
    inCells.rightToLeft = false;
    inCells.startIndent = inCells.endIndent = 0;
    const Format inner{format.text, reading_.formats.one(inCells), format.collapsesBlanks};
    // The groups are read in this order wherever they stand in the element, so footer rows come
    // last even when the footer is written before the body.
    for (const char* group : {"table-header", "table-body", "table-footer"}) readRows(group, inner);

    // Cells may reach past the declared columns. The grid then grows, with width 0 for the added
    // columns, and it never shrinks.
    table_.grid.resize(std::max(table_.grid.size(), freeFromRow_.size()));
    // Only now is the number of rows known. With 3 rows, a span of 5 starting in row 1 becomes
    // min(5, 3 - 1) = 2.
    for (std::size_t row = 0; row < table_.rows.size(); ++row)
        for (Cell& cell : table_.rows[row].cells) cell.rowSpan = std::min(cell.rowSpan, table_.rows.size() - row);
    return std::move(table_);
}

void TableReader::readColumns() {
    for (const pugi::xml_node child : node_.children()) {
        if (elementOf(child) != "table-column"_element || table_.grid.size() >= lastFreeColumn) continue;
        table_.grid.insert(table_.grid.end(), countOf(child, "number-columns-repeated", lastFreeColumn),
                           std::max<Length>(lengthOf(child, "column-width"), 0));
    }
}

void TableReader::readRows(std::string_view groupName, const Format& format) {
    const bool isHeader = groupName == "table-header";
    for (const pugi::xml_node group : node_.children()) {
        if (elementOf(group) != textHash(groupName)) continue;
        const Format inGroup = reading_.formats.of(group, format);
        // Cells that stand directly in the group form one row together, ahead of its table-rows;
        // that row takes its height, keeps and borders from the group's attributes.
        if (childOf(group, "table-cell")) readRow(group, inGroup, isHeader);
        for (const pugi::xml_node row : group.children())
            if (elementOf(row) == "table-row"_element) readRow(row, reading_.formats.of(row, inGroup), isHeader);
    }
}

void TableReader::readRow(pugi::xml_node node, const Format& format, bool isHeader) {
    // One attribute with "border" in its name is enough for the row to have borders of its own in
    // place of the table's.
    const bool hasLines = node.find_attribute([](pugi::xml_attribute attribute) {
        return std::string_view(attribute.name()).find("border") != std::string_view::npos;
    });
    // `height` wins over `min-height`, and only a positive `height` makes the row exact: a row
    // with just min-height="20pt" gets 20pt and may grow.
    Row row{.borders = hasLines ? reading_.formats.bordersOf(node) : borders_,
            .height = std::max<Length>(lengthOf(node, "height", lengthOf(node, "min-height")), 0),
            .exactHeight = lengthOf(node, "height") > 0,
            .cantSplit = hasKeep(node, "keep-together"),
            .header = isHeader || isTrue(node, "x:header")};
    for (const pugi::xml_node child : node.children()) {
        if (elementOf(child) != "table-cell"_element) continue;
        Cell cell = placeCell(child, row.cells.empty() ? 0 : row.cells.back().column + row.cells.back().columnSpan);
        cell.style = reading_.formats.ofCell(child);
        cell.width = preferredWidthOf(child);
        cell.blocks = readStory(reading_, child, reading_.formats.of(child, format));
        row.cells.push_back(std::move(cell));
    }
    // This must stay after the loop: `isTaken` and `placeCell` use the size of `rows` as the index
    // of this row.
    table_.rows.push_back(std::move(row));
}

// `column-number` counts from 1 and can move a cell to the right, but not back over its
// predecessor: number 2 after a cell that ends at column 3 still gives column 3, counted from 0.
// Columns held from above are then skipped.
Cell TableReader::placeCell(pugi::xml_node node, std::size_t from) {
    Cell cell{.column = std::max(from, countOf(node, "column-number", lastFreeColumn) - 1)};
    while (isTaken(cell.column)) ++cell.column;
    const std::size_t wanted = countOf(node, "number-columns-spanned", lastFreeColumn);
    // The span has at least one column and stops before the first held one. From column 2 with 4
    // wanted and column 4 held, it ends at 4 and covers 2.
    std::size_t end = cell.column + 1;
    while (end < cell.column + wanted && end < lastFreeColumn && !isTaken(end)) ++end;
    cell.columnSpan = end - cell.column;
    if (end <= lastFreeColumn) cell.rowSpan = countOf(node, "number-rows-spanned", INT32_MAX);

    // The columns must exist before they are filled. New ones start at 0, which means free.
    freeFromRow_.resize(std::max(freeFromRow_.size(), end));
    std::fill_n(freeFromRow_.begin() + cell.column, cell.columnSpan, table_.rows.size() + cell.rowSpan);
    return cell;
}

}  // namespace

Table readTable(FoReading& reading, pugi::xml_node node, const Format& format) {
    return TableReader(reading, node).read(format);
}

}  // namespace folioport::layout
