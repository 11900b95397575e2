#pragma once

#include <deque>
#include <vector>

#include "components/layout/tree/Styles.h"

namespace folioport::layout {

class DocumentSource;
struct Block;
using Blocks = std::vector<Block>;

struct PreferredWidth {
    enum class Unit : std::uint8_t { automatic, length, percent };

    Unit unit = Unit::automatic;
    Length length = 0;
    double percent = 0;
};

enum class VerticalAlignment : std::uint8_t { top, centre, bottom, justified };
enum class TextTurn : std::uint8_t { none, clockwise, anticlockwise };

/// The look of a cell. Equal styles are one object.
struct CellStyle {
    Sides<Length> margins;
    /// Unset sides take the table's; one that is set to no line takes the table's away.
    Sides<std::optional<Border>> borders;
    Border diagonalDown, diagonalUp;
    std::optional<Color> shading;
    VerticalAlignment alignment = VerticalAlignment::top;
    TextTurn turn = TextTurn::none;
    bool noWrap = false;

    bool operator==(const CellStyle&) const = default;
};

/// A cell that is merged with those below stands in its first row only. Cells never overlap and stay inside the table.
struct Cell {
    const CellStyle* style = nullptr;
    std::size_t column = 0;
    std::size_t columnSpan = 1;
    std::size_t rowSpan = 1;
    PreferredWidth width;
    Blocks blocks;
};

/// A cell in one of the rows that it lies in.
struct PlacedCell {
    const Cell* cell = nullptr;
    std::size_t firstRow = 0;

    std::size_t lastRow() const { return firstRow + cell->rowSpan - 1; }
};

struct TableBorders {
    Sides<Border> outer;
    Border betweenRows, betweenColumns;

    bool operator==(const TableBorders&) const = default;
};

struct Row {
    std::vector<Cell> cells;                // by rising columns
    std::vector<PlacedCell> placed;         // the same with those that reach down from rows above
    std::size_t joinedFrom = 0;             // the first of the rows that merged cells join with this one
    const TableBorders* borders = nullptr;  // the table's, as they hold for this row; never null in a tree
    Length height = 0;
    bool exactHeight = false;
    bool cantSplit = false;
    bool header = false;
};

/// A table in a section's text is read when the layout asks for its rows, and let go of behind the pages.
struct Table {
    /// So many rows tell how many columns there are, how wide these are and which rows repeat. They stay.
    static constexpr std::size_t leadingRows = 1'000;

    Table() = default;
    Table(Table&&) = default;  // no copy: a row points to cells
    Table& operator=(Table&&) = default;

    /// Reads on as far as needed, and then a row more, since two rows share the lines between them.
    bool has(std::size_t row) const;
    /// Null where there is none, also outside of the table.
    const PlacedCell* placedAt(std::size_t row, std::size_t column) const;
    const Cell* cellAt(std::size_t row, std::size_t column) const;
    /// Where the cell at a column ends, or the gap between cells.
    std::size_t endAt(std::size_t row, std::size_t column) const;
    /// The layout goes on with this row or a later one.
    void letGoBefore(std::size_t row);

    std::vector<Length> grid;        // a width for each column, 0 where none is known
    std::deque<Row> rows;            // as far as they are read; empty ones stand for those that are gone
    std::size_t headerRows = 0;      // the leading rows that repeat: no cell reaches out of them, and others follow
    DocumentSource* rest = nullptr;  // of the rows
    PreferredWidth width;
    bool fixed = false;
    bool rightToLeft = false;
    ParagraphStyle::Alignment alignment = ParagraphStyle::Alignment::start;
    Length indent = 0;
    Length cellSpacing = 0;  // half of the gap between two cells

private:
    std::size_t gone_ = leadingRows;
};

}  // namespace folioport::layout
