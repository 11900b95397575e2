#pragma once

#include <span>
#include <vector>

#include "components/docxrenderer/tables/Table.h"
#include "components/docxrenderer/text/Line.h"

namespace folioport::docxrenderer {

/// A table of texts that stand side by side, and the lines that it is made of.
struct TextTable {
    std::span<const Line> lines;
    Table table;
    std::vector<bool> texts;  // tells of each cell whether its lines show how wide it is
};

/// Finds tables in which a text that runs on from line to line stands beside others. Read line by line, its sentences
/// would be torn. Each row must have been drawn cell by cell. From the top; they are as wide as `reach`.
std::vector<TextTable> findTextTables(const DrawnPage& page, const std::vector<Line>& lines, Extent reach);

}  // namespace folioport::docxrenderer
