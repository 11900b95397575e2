#pragma once

#include "components/layout/tables/TableFrame.h"

namespace folioport::layout {

/// The part of a cell that stands in one space.
struct CellSlice {
    PlacedCell entry;
    BreakToken from;
    std::size_t firstSlice = 0;  // of the rows in this space
    Length top = 0;              // inside its top border
    Flowed text;                 // counts from inside its margins
};

/// The part of a row that stands in one space.
struct RowSlice {
    std::size_t row = 0;
    Length top = 0, bottom = 0;
    bool complete = true;
    bool clips = false;
};

/// The rows of a table that stand in one space, one below the other. A merged cell is set with its last row, or where
/// the space ends.
class RowLayout {
public:
    /// What may be given up so that an empty column takes something.
    enum class Force : std::uint8_t { nothing, splitting, everything };

    RowLayout(const TableFrame& frame, const Space& space, const LayoutContext& context)
        : frame_(frame), space_(space), context_(context) {}

    /// Adds the row or its first part; false, with nothing added, when it belongs into the next space.
    bool add(std::size_t row, const BreakToken& from, Force force);
    void dropLastRow();
    /// Sets the cells that reach beyond the last row, and tells where all go on.
    std::optional<BreakToken> finish();

    const std::vector<RowSlice>& rows() const { return rows_; }
    const std::vector<CellSlice>& cells() const { return cells_; }

    /// The room for a cell's text down to `bottom`.
    Rect textArea(const CellSlice& cell, Length bottom) const;
    Flowed flow(const CellSlice& cell, const Rect& area, bool mustTake) const;

private:
    void openCells(RowSlice& slice, const BreakToken& from);
    bool setEndingCells(RowSlice& slice, Length limit, Force force);
    Length heightOfTurnedText(const CellSlice& cell) const;

    const TableFrame& frame_;
    const Space& space_;
    const LayoutContext& context_;
    std::vector<RowSlice> rows_;
    std::vector<CellSlice> cells_;
};

}  // namespace folioport::layout
