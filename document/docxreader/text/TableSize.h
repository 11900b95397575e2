#pragma once

#include <cstdint>

namespace folioport::document {

class Blocks;

/// What the first row of a table has to know of all others.
struct TableSize {
    TableSize() = default;
    /// Goes through the content of a table.
    explicit TableSize(Blocks table);

    std::int64_t rows = 0;  // that have cells
    std::int64_t cells = 0;
    std::int64_t columns = 0;  // the most that a row takes
};

}  // namespace folioport::document
