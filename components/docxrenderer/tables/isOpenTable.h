#pragma once

#include <optional>

#include "components/docxrenderer/tables/findDrawnRows.h"

namespace folioport::docxrenderer {

/// What a table is held against. The lists ascend, and are made when they are needed.
class PageMeasures {
public:
    PageMeasures(const DrawnPage& page, const DrawnRows& drawn) : page_(page), drawn_(drawn) {}

    std::span<const DrawnWords> words() const { return drawn_.words; }
    void leaveOut(std::span<const DrawnRow> table);  // its lines are none of the text
    const std::vector<double>& lineStarts();         // mirrored where the page is read from the right
    const std::vector<double>& letterWidths();       // as shares of their sizes
    const std::vector<Extent>& longLines();          // of columns that were drawn line by line; mirrored, too

private:
    const DrawnPage& page_;
    const DrawnRows& drawn_;
    std::vector<double> letterWidths_;
    std::optional<std::vector<double>> lineStarts_;
    std::optional<std::vector<Extent>> longLines_;
};

/// Whether rows that leave the same white free are those of a table. Else they are text in columns, a list, a contents,
/// code or formulas.
bool isOpenTable(const DrawnPage& page, PageMeasures& measures, std::span<const DrawnRow> rows,
                 std::span<const Extent> columns);

}  // namespace folioport::docxrenderer
