#pragma once

#include "components/docxrenderer/PageContent.h"
#include "components/docxrenderer/page/DrawnPage.h"

namespace folioport::docxrenderer {

/// For text that flows: a chart or diagram takes in the labels on it, beside it and below it, and its legend's signs.
/// Their text leaves the page's and becomes that of the figure.
void completeFigures(const DrawnPage& page, PageContent& content);

}  // namespace folioport::docxrenderer
