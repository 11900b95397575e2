#pragma once

#include "components/docxrenderer/structure/Paragraph.h"

namespace folioport::docxrenderer {

/// The paragraphs of the level lines of a column or cell, by their first lines. The lines come from the top, and
/// `reach` is what they could have filled.
std::vector<Paragraph> findParagraphs(const DrawnPage& page, std::vector<Line> lines, Extent reach,
                                      bool isSidebar = false);

}  // namespace folioport::docxrenderer
