#pragma once

#include "components/docxrenderer/tables/GridLines.h"

namespace folioport::docxrenderer {

/// The empty cells between the lines, with their borders. A missing border merges cells; a line that parts no cells
/// is none of the table's.
Table cutIntoCells(const GridLines& level, const GridLines& upright);

}  // namespace folioport::docxrenderer
