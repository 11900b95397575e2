#pragma once

#include "components/docxrenderer/PageContent.h"
#include "components/docxrenderer/structure/PageStructure.h"

namespace folioport::docxrenderer {

/// Puts the content of a page into paragraphs, columns and bands.
PageStructure findStructure(const DrawnPage& page, const PageContent& content, Mode mode);

}  // namespace folioport::docxrenderer
