#pragma once

#include <optional>
#include <span>
#include <vector>

#include "components/docxrenderer/structure/PageStructure.h"

namespace folioport::docxrenderer {

/// What lies in a part of a page, before it is put in order.
struct Region {
    std::vector<Line> lines;  // level ones, from the top
    std::vector<Block> blocks;
    bool isSidebar = false;

    /// The level lines of the glyphs become its lines, all others blocks that float.
    void setText(const DrawnPage& page, std::span<const std::uint32_t> glyphs);
    /// What its lines take from left to right; nothing without any.
    std::optional<Extent> extentOfLines() const;
    /// With the blocks that don't float.
    std::optional<Extent> extent() const;
};

Block blockOf(Paragraph paragraph);

/// Paragraphs that float, made of level lines.
std::vector<Block> floatingText(const DrawnPage& page, std::vector<Line> lines, Extent reach);

/// Makes paragraphs of the lines and puts all in order. Of two blocks side by side one floats: an illustration before
/// text, else the smaller.
Column columnOf(const DrawnPage& page, Region region, Extent reach);

}  // namespace folioport::docxrenderer
