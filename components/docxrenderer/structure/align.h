#pragma once

#include <span>

#include "components/docxrenderer/structure/Paragraph.h"

namespace folioport::docxrenderer {

/// Gives the paragraphs of a column their alignment.
void align(std::span<Paragraph> paragraphs, Extent reach);

}  // namespace folioport::docxrenderer
