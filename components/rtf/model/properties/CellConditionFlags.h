#pragma once

#include <cstddef>

namespace folioport {

struct RtfCellProperty;
struct RtfTableStyle;

/// Which conditional formats of a table style hold for a cell, a row or a paragraph.
struct CellConditionFlags {
    bool FirstRow = false;
    bool LastRow = false;
    bool FirstColumn = false;
    bool LastColumn = false;
    bool OddColumnBand = false;
    bool EvenColumnBand = false;
    bool OddRowBand = false;
    bool EvenRowBand = false;
    bool TopRightCell = false;
    bool TopLeftCell = false;
    bool BottomRightCell = false;
    bool BottomLeftCell = false;

    bool isSet() const { return *this != CellConditionFlags(); }
    /// Adds the conditions of `other`.
    void Merge(const CellConditionFlags& other);
    /// Replaces the borders of `cell` by those that `style` gives a cell at this place in a table.
    void ApplyTableStyle(const RtfTableStyle& style, RtfCellProperty& cell, std::ptrdiff_t column, std::ptrdiff_t row,
                         std::ptrdiff_t columnCount, std::ptrdiff_t rowCount) const;
    bool operator==(const CellConditionFlags&) const = default;
};

}  // namespace folioport
