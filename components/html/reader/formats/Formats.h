#pragma once

#include <unordered_map>

#include "components/html/reader/formats/Box.h"
#include "document/RecordPool.h"
#include "document/model/RtfDocument.h"

namespace folioport::html {

/// Turns computed styles into the records of the model, and enters their fonts and colours in the document.
class Formats {
public:
    explicit Formats(document::RtfDocument& document) : document_(document) {}

    static constexpr std::int64_t smallestListingSize = 14;  // half-points, as the next
    std::int64_t fontSizeOf(const ComputedStyle& style) const;
    /// Makes the text of listings smaller. Comes before the first question for a run of one.
    void setListingScale(double scale) { listingScale_ = scale; }
    /// The formatting of an element's text.
    const document::Shared<document::RtfCharProperty>& runOf(const ComputedStyle& style, bool isRightToLeft = false);
    /// The box of a block with that style. A window is as wide as what lies round it.
    Box boxInside(const Box& outer, const ComputedStyle& style, bool isWindow = false);
    /// The lines on all four sides of a block, if it has them. Lines in its own colour make a background fill the
    /// padding.
    std::optional<Sides<document::RtfBorder>> frameOf(const Box& box);
    /// Without what depends on the paragraph's neighbours: spaces, and the lines above and below it.
    document::RtfParagraphProperty paragraphOf(const Box& box);
    /// Equal records are one, so the writer spells them once.
    document::Shared<document::RtfParagraphProperty> shared(document::RtfParagraphProperty record);

    /// Unset where no line is seen.
    document::RtfBorder borderOf(const ComputedStyle& style, Side side);
    /// The line that an `hr` with this style is.
    document::RtfBorder ruleOf(const ComputedStyle& style);
    document::RtfShading shadingOf(std::optional<Color> color);

private:
    document::RtfCharProperty charactersOf(const ComputedStyle& style);
    document::RtfBorder blockBorderOf(const ComputedStyle& style, Side side, int outerWidth);
    document::Number colorOf(Color color) { return document_.Colors.AddItem(document::RtfColor(color)); }

    document::RtfDocument& document_;
    double listingScale_ = 1;
    /// From left to right, and from right to left.
    std::unordered_map<const ComputedStyle*, document::Shared<document::RtfCharProperty>> runs_[2];
    document::RecordPool<document::RtfParagraphProperty> paragraphs_;
    document::Shared<document::RtfParagraphProperty> lastParagraph_;  // neighbours are mostly alike
};

}  // namespace folioport::html
