#pragma once

#include "components/docxrenderer/PageContent.h"
#include "components/docxrenderer/structure/Joints.h"
#include "components/docxrenderer/structure/PageStructure.h"

namespace folioport::docxrenderer {

/// Puts the content of a page into paragraphs, columns and bands; `joints` learns from it.
PageStructure findStructure(const DrawnPage& page, const PageContent& content, Mode mode, Joints& joints);

}  // namespace folioport::docxrenderer
