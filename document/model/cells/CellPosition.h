#pragma once

#include <algorithm>
#include <cstddef>

#include "document/model/cells/CellConditionFlags.h"

namespace folioport::document {

struct RtfTableProperty;

/// Where a cell lies in its table.
struct CellPosition {
    std::ptrdiff_t column;
    std::ptrdiff_t row;
    std::ptrdiff_t columnCount;
    std::ptrdiff_t rowCount;
};

/// The rows or columns that a table style formats in turns: all but a first and a last one with formats of their own.
struct Bands {
    std::ptrdiff_t first;
    std::ptrdiff_t last;  // before `first` when there are none
    std::ptrdiff_t size;  // of one band

    bool has(std::ptrdiff_t index) const { return index >= first && index <= last; }
    bool isOdd(std::ptrdiff_t index) const { return (index - first) / size % 2 == 0; }
    /// The ends of the band in which an index lies.
    std::ptrdiff_t startOf(std::ptrdiff_t index) const { return index - (index - first) % size; }
    std::ptrdiff_t endOf(std::ptrdiff_t index) const { return std::min(startOf(index) + size - 1, last); }
};
Bands rowBands(const RtfTableProperty& table, const CellPosition& position);
Bands columnBands(const RtfTableProperty& table, const CellPosition& position);

/// The conditions that a place has by the look of its table.
CellConditionFlags rowConditions(const RtfTableProperty& table, const CellPosition& position);
CellConditionFlags columnConditions(const RtfTableProperty& table, const CellPosition& position);

/// A number that is the same for all places that lie on the same edges of the table and of its bands.
unsigned edgesOf(const RtfTableProperty& table, const CellPosition& position);

}  // namespace folioport::document
