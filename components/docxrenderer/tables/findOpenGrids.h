#pragma once

#include "components/docxrenderer/tables/Table.h"
#include "components/docxrenderer/tables/findDrawnRows.h"
#include "components/docxrenderer/tables/findRules.h"

namespace folioport::docxrenderer {

/// An empty table, and the rules that are its borders.
struct OpenGrid {
    Table table;
    std::vector<const Rule*> rules;
    std::uint32_t firstGlyph = 0, lastGlyph = 0;  // of its rows
};

/// Makes tables of rows that follow each other and leave the same white free. Where rules and the edges of grounds lie
/// between them, these are their lines. `isTaken` tells of each glyph whether it is in a table.
std::vector<OpenGrid> findOpenGrids(const DrawnPage& page, const DrawnRows& drawn, std::span<const Rule> rules,
                                    const std::vector<bool>& isTaken);

}  // namespace folioport::docxrenderer
