#pragma once

#include "components/layout/LayoutContext.h"

namespace folioport::layout {

/// The characters of a paragraph as they are shaped, in one text. A tab is a blank here, both special hyphens are "-",
/// a break is U+2028, and a drawing or an equation U+FFFC.
struct ParagraphText {
    enum Mark : std::uint8_t {
        breakBefore = 1,
        softHyphen = 2,
        fixedHyphen = 4,
        smallCapital = 8,
        rightToLeft = 16  // its run says so
    };

    ParagraphText(const Paragraph& paragraph, const LayoutContext& context);

    std::string text;
    std::vector<std::uint8_t> marks;    // for each byte, and for the end
    std::vector<std::uint8_t> levels;   // of the direction, for each byte; empty when all runs from left to right
    std::vector<std::uint32_t> starts;  // of each inline, and the end

    bool keepsKoreanWords;
    bool hasEastAsianLetters = false;  // BreakPoints finds them

    std::uint8_t levelAt(std::size_t byte) const { return levels.empty() ? 0 : levels[byte]; }
};

/// Fills the text's levels, unless all of it runs from left to right.
void findDirections(ParagraphText& text, bool rightToLeftParagraph);

}  // namespace folioport::layout
