#pragma once

#include "components/docxrenderer/tables/LevelEdges.h"

namespace folioport::docxrenderer {

/// Puts the words of tables that were drawn column by column in the order of their rows. Lists and texts side by side
/// may stand on the same lines, too. So a table must have lines between all rows, or short terms with explanations that
/// begin with small letters: these would else be read as one text.
void orderByRows(const DrawnPage& page, const LevelEdges& edges, std::vector<DrawnWords>& words);

}  // namespace folioport::docxrenderer
