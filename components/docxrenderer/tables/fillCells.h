#pragma once

#include <span>

#include "components/docxrenderer/tables/CellFinder.h"

namespace folioport::docxrenderer {

/// Gives each word to the cell in which most of it stands. One that sticks out of the table by more than half belongs
/// to the cell in which it begins, or to none. `glyphs` are those that touch the table, ascending.
void fillCells(Table& table, const CellFinder& finder, const DrawnPage& page, std::span<const std::uint32_t> glyphs);

}  // namespace folioport::docxrenderer
