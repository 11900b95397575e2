#pragma once

#include <vector>

#include "components/docxrenderer/art/Illustration.h"
#include "components/docxrenderer/tables/Table.h"

namespace folioport::docxrenderer {

enum class Mode {
    pages,    // each page keeps its size and look
    flow,     // the content alone, in one section
    textOnly  // flow without pictures; nothing is painted or decoded
};

/// What the marks and glyphs of a page turn out to be.
struct PageContent {
    GlyphNumbers glyphs;  // those outside tables
    std::vector<Table> tables;
    std::vector<Table> tablesBesideText;      // whose glyphs are among those outside
    std::vector<Illustration> illustrations;  // from the back to the front; none for Mode::textOnly
};

/// Turns the page upright, scales it to what a document can hold, cleans its glyphs, and finds covers, tables,
/// underlines, links and art.
PageContent findContent(DrawnPage& page, Mode mode);

}  // namespace folioport::docxrenderer
