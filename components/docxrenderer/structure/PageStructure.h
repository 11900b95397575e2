#pragma once

#include <deque>
#include <variant>
#include <vector>

#include "components/docxrenderer/art/Illustration.h"
#include "components/docxrenderer/structure/Paragraph.h"
#include "components/docxrenderer/tables/Table.h"

namespace folioport::docxrenderer {

struct Column;

struct TableBlock {
    const Table* table = nullptr;
    double cellMargin = 0;      // left and right
    std::vector<Column> cells;  // as those of the table
    bool rightToLeft = false;   // its rows are read so
    bool holdsTexts = false;    // side by side; they may have headings
};

struct Block {
    std::variant<Paragraph, TableBlock, const Illustration*, const Anchor*> content;
    graphics::Box box;
    bool floats = false;     // it stands outside the flow
    bool isInBox = false;    // that the text runs round
    graphics::Point readAt;  // tells its column, and its turn there

    Extent extent() const { return {box.x, box.right()}; }
};

/// The blocks of a column or cell in reading order. Those that don't float lie one below the other.
struct Column {
    Extent reach;
    std::vector<Block> blocks;
    bool isSidebar = false;  // of short lines, beside a text

    /// A table or figure may be wider than the lines.
    Extent reachWithFlow() const {
        Extent all = reach;
        for (const Block& block : blocks)
            if (!block.floats) all = block.extent().joined(all);
        return all;
    }
};

struct Band {
    std::vector<Column> columns;  // in reading order
    bool rightToLeft = false;
};

/// A page in reading order. It points into the page and its content.
struct PageStructure {
    std::vector<Block> heads;  // these two float
    std::vector<Block> feet;
    std::vector<Band> bands;  // at least one
    Extent reach;             // of the flow of all bands
    double bottomMargin = 0;
    std::deque<Table> textTables;  // of texts side by side; its blocks point to them
};

}  // namespace folioport::docxrenderer
