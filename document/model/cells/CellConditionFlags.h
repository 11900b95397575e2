#pragma once

namespace folioport::document {

struct CellPosition;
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
    /// Replaces the borders of `cell` by those that `style` gives a cell at this place.
    void ApplyTableStyle(const RtfTableStyle& style, RtfCellProperty& cell, const CellPosition& position) const;
    bool operator==(const CellConditionFlags&) const = default;
};

}  // namespace folioport::document
