#pragma once

#include "components/docxrenderer/tables/findDrawnRows.h"

namespace folioport::docxrenderer {

/// What a row has in one column.
struct Entry : Extent {
    std::size_t row = 0;
    const DrawnWords *first = nullptr, *last = nullptr;
};

using Entries = std::vector<Entry>;

/// Rows that leave the same white free, and so may be a table.
struct OpenRows {
    OpenRows(const DrawnPage& page, std::span<const DrawnRow> rows, std::span<const Extent> columns);

    std::string textOf(const DrawnWords& words) const { return docxrenderer::textOf(page, words); }
    bool hasHead() const;   // in bold letters
    bool hasLines() const;  // or grounds, between some of its rows

    const DrawnPage& page;
    const std::span<const DrawnRow> rows;
    const std::span<const Extent> columns;
    std::vector<Entries> entries;          // of each column, from the top, without those that span several
    std::vector<std::size_t> entryCounts;  // of each row
};

}  // namespace folioport::docxrenderer
