#pragma once

#include "components/layout/text/StyledFonts.h"
#include "components/layout/text/setLine.h"

namespace folioport::layout {

/// The smallest piece that a line can take: a character with its marks, a ligature, a tab, a drawing.
struct Cluster {
    /// A script space is the room between East Asian letters and others: a blank without a character.
    enum class Kind : std::uint8_t { letter, blank, scriptSpace, softHyphen, tab, lineEnd, object, mark };

    Length advance = 0;
    std::uint32_t span = 0;
    std::uint32_t firstGlyph = 0;
    std::uint32_t textStart = 0;  // both end where those of the next cluster begin
    Kind kind = Kind::letter;
    bool breakBefore = false;

    bool isVisible() const { return kind == Kind::letter || kind == Kind::object; }
};

/// Clusters of one inline in one face and one direction.
struct Span {
    const Inline* item = nullptr;
    std::uint8_t level = 0;
    bool inLabel = false;
    Extent extent;
    Length shift = 0;

    std::shared_ptr<const FontFile> face;  // of text
    Length size = 0;
    bool embolden = false, slant = false;

    std::shared_ptr<const Box> box;                    // of a drawing or a piece of an equation
    std::optional<ParagraphStyle::Alignment> display;  // of an equation on lines of its own
};

/// A paragraph as clusters in reading order, with their glyphs. Breaking, measuring and every retry use it.
class ShapedParagraph {
public:
    ShapedParagraph(const Paragraph& paragraph, StyledFonts& fonts, BreakPoints& breakPoints,
                    const LayoutContext& context);

    const Paragraph& paragraph() const { return paragraph_; }
    const ParagraphStyle& style() const { return *paragraph_.style; }
    const Extent& markExtent() const { return markExtent_; }

    std::size_t size() const { return clusters_.size() - 1; }
    const Cluster& operator[](std::size_t cluster) const { return clusters_[cluster]; }
    const Span& spanOf(std::size_t cluster) const { return spans_[clusters_[cluster].span]; }
    /// Their places count from the cluster's left edge on the base line.
    std::span<const Glyph> glyphsOf(std::size_t cluster) const;
    std::string_view textOf(std::size_t first, std::size_t end) const;

    std::size_t clusterAt(TextPosition position) const;
    TextPosition positionOf(std::size_t cluster) const;

private:
    class Builder;

    const Paragraph& paragraph_;
    Extent markExtent_;
    std::vector<Cluster> clusters_;  // with one more that ends the last
    std::vector<Span> spans_;
    std::vector<Glyph> glyphs_;
    std::string text_;
    std::vector<std::uint32_t> firstClusters_;  // of each inline, and the end
};

}  // namespace folioport::layout
