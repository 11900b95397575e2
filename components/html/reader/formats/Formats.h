#pragma once

#include <unordered_map>

#include "components/html/reader/formats/Box.h"
#include "document/RecordPool.h"
#include "document/model/RtfDocument.h"

namespace folioport::html {

/// Turns computed styles into the records of the model, and enters their fonts and colours in the document.
class Formats {
public:
    /// The formatting of an element's text: of letters that run from left to right, and of the others.
    struct Runs {
        document::Shared<document::RtfCharProperty> plain;
        document::Shared<document::RtfCharProperty> leftwards;
    };

    explicit Formats(document::RtfDocument& document) : document_(document) {}

    const Runs& runsOf(const ComputedStyle& style);
    /// The box of a block with that style.
    Box boxInside(const Box& outer, const ComputedStyle& style);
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
    std::unordered_map<const ComputedStyle*, Runs> runs_;
    document::RecordPool<document::RtfParagraphProperty> paragraphs_;
};

}  // namespace folioport::html
