#pragma once

#include <cstdint>
#include <functional>
#include <unordered_map>

#include "document/docxreader/text/TableGrid.h"

namespace folioport::document {

class Blocks;

/// What has to be known of a table before its first row is read.
struct TableOutline {
    /// So many cells make a part of a long table.
    static constexpr std::int64_t cellsOfPart = 2000;

    explicit TableOutline(pugi::xml_node table);
    /// Of the main text. `passRow` is called for each row, and may throw to end the work.
    TableOutline(Blocks table, const std::function<void()>& passRow);

    bool isLong() const { return cells > cellsOfPart; }

    TableGrid grid;
    std::int64_t rows = 0;  // that have cells
    std::int64_t cells = 0;
    /// Each row alone has the columns of all: it fits into the grid, or has cells as wide as those of the other rows.
    /// Known only in the main text, and without a grid only of the rows behind the first part.
    bool isRegular = false;
};

/// By their numbers among the tables of a story, from 1 on.
using LongTables = std::unordered_map<std::uint32_t, TableOutline>;

}  // namespace folioport::document
