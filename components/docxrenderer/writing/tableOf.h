#pragma once

#include <functional>

#include "components/docxrenderer/structure/PageStructure.h"
#include "components/docxrenderer/writing/TextWriter.h"

namespace folioport::docxrenderer {

struct CellContent {
    document::TextItemContainer items;
    std::int64_t height = 0;  // in twips, where it is known
};

using CellFiller = std::function<CellContent(const Cell& cell, const Column& content)>;

/// The model's table with fixed columns, its indent counted from the side of the area where its rows begin.
document::RtfTable tableOf(const TableBlock& block, Extent area, TextWriter& text, const CellFiller& fill);

/// The way of a cell's text, when all of it is turned by the same quarter; else unset.
document::Number textFlowOf(std::span<const Block> blocks);

}  // namespace folioport::docxrenderer
