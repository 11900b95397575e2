#pragma once

#include <span>

#include "components/docxrenderer/tables/CellFinder.h"

namespace folioport::docxrenderer {

/// Gives each word to the cell in which most of it stands, or leaves it out with most of it outside. `glyphs` are those
/// that touch the table, ascending.
void fillCells(Table& table, const CellFinder& finder, const DrawnPage& page, std::span<const std::uint32_t> glyphs);

}  // namespace folioport::docxrenderer
