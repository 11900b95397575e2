#pragma once

#include <span>

#include "components/docxrenderer/structure/Paragraph.h"

namespace folioport::docxrenderer {

/// Gives the paragraphs of a column a stop for each tab: at the end of its segment where more segments end at that
/// place than begin alike, else at its start.
void findTabStops(std::span<Paragraph> paragraphs, Extent reach);

}  // namespace folioport::docxrenderer
