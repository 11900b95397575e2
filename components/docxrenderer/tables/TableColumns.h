#pragma once

#include <span>

#include "components/docxrenderer/text/Line.h"

namespace folioport::docxrenderer {

/// What the rows of a table take from left to right, column by column. That with the most cells tells the columns.
class TableColumns {
public:
    /// Takes the cells of a row, from the left. False, and nothing is taken, when it has other gaps than those before
    /// it.
    bool add(std::vector<Extent> cells);

    const std::vector<Extent>& places() const { return places_; }
    const std::vector<Extent>& lastRow() const { return rows_.back(); }

    /// A word that stands in a column of its own only once belongs to what is close to it.
    void joinLooseWords(double em);

    /// A head that only stands in the white beside the words of its column is no column of its own.
    void joinHeads();

private:
    bool fit(std::span<const Extent> cells, bool mayAllSpan);

    std::vector<std::vector<Extent>> rows_;
    std::vector<Extent> places_;
    std::size_t most_ = 0;  // cells of a row
};

}  // namespace folioport::docxrenderer
