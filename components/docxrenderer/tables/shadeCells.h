#pragma once

#include <span>

#include "components/docxrenderer/tables/CellFinder.h"

namespace folioport::docxrenderer {

/// Shades the cells that rectangles fill; `marks` are those that touch the table, ascending. Answers the marks that the
/// shading stands for or hides. Nothing when other art lies across the table's lines, as in a chart.
std::optional<std::vector<std::uint32_t>> shadeCells(Table& table, const CellFinder& finder, const DrawnPage& page,
                                                     std::span<const std::uint32_t> marks);

}  // namespace folioport::docxrenderer
