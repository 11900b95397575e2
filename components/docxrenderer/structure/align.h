#pragma once

#include <span>

#include "components/docxrenderer/structure/PageStructure.h"

namespace folioport::docxrenderer {

/// Gives the paragraphs of a column their alignment.
void align(std::span<Paragraph> paragraphs, Extent reach);

/// In a table, a line alone tells little, but those of a column do together: most end at one place, and begin apart.
void alignColumnsAtEnd(TableBlock& table);

}  // namespace folioport::docxrenderer
