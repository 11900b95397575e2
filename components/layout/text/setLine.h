#pragma once

#include <span>

#include "components/layout/Box.h"
#include "components/layout/text/ShapedParagraphs.h"

namespace folioport::layout {

/// A place in a paragraph. It holds whatever the paragraph's fields show.
struct TextPosition {
    std::uint32_t item = 0;  // of the inlines
    std::uint32_t offset = 0;

    auto operator<=>(const TextPosition&) const = default;
};

struct Stretch {
    Length left = 0, right = 0;
};

/// The room for one line. 0 is the left text edge of the column or cell.
struct LineSpace {
    Length width = 0;  // indents and tab stops count from these edges
    /// What floats leave free, from left to right; empty when no float is in the way.
    std::span<const Stretch> free;
    /// Both are empty where no page is known. Tab stops are honoured up to the paper's edge; a picture that is larger
    /// than the paper is scaled down to the margins.
    Rect paper, margins;
    Length gridPitch = 0;
    std::optional<Color> ground;  // what lies under the text, the paragraph's own shading included
    bool inBody = true;           // else page and column breaks do nothing, and no sign hangs over
    bool inCell = false;
};

struct Line {
    enum class Ending : std::uint8_t { wrapped, lineBreak, columnBreak, pageBreak, paragraph };
    struct Anchored {
        const Float* what = nullptr;
        Length x = 0;
    };

    Box box;              // a group at (0, 0), as wide as the space and as high as the line with its spacing
    Length overhang = 0;  // so much of its height may hang over the bottom margin
    TextPosition end;     // where the next line begins
    Ending ending = Ending::wrapped;
    bool isLast = false;  // the paragraph's mark is on it; also so after a page break that keeps the mark
    bool clearLeft = false, clearRight = false;
    /// Not even the first word found room in the free stretches; the line belongs further down.
    bool cramped = false;
    std::vector<Anchored> floats;
};

/// Sets the line that begins at `from`. Unless it is cramped it always takes something, if need be beyond its width.
Line setLine(const ShapedParagraph& paragraph, TextPosition from, const LineSpace& space, const LayoutContext& context);

/// With the paragraph's indents.
ContentWidths widthsOf(const ShapedParagraph& paragraph);

}  // namespace folioport::layout
