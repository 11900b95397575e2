#pragma once

#include "components/docxrenderer/tables/Table.h"

namespace folioport::docxrenderer {

/// Tells the numbers of a table's cells by place. A place outside counts as the nearest one inside.
class CellFinder {
public:
    explicit CellFinder(const Table& table);

    std::size_t cellAt(graphics::Point place) const;
    /// Each that the box reaches into, once.
    std::vector<std::size_t> cellsIn(const graphics::Box& box) const;

private:
    const Table& table_;
    std::size_t columnCount_;
    std::vector<std::size_t> cells_;  // of each row and column
};

}  // namespace folioport::docxrenderer
