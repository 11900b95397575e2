#pragma once

#include <algorithm>
#include <variant>

#include "components/layout/tree/Table.h"

// The text of a document as the layout sees it. It never changes once it is read, so pointers into it hold as long as
// its Document lives.

namespace folioport::layout {

struct Drawing;
struct Equation;
struct Float;

/// A footnote or an endnote. Endnotes are ordinary blocks of the last section; only their marks are left in the text.
struct Footnote {
    Blocks blocks;
};

/// A number that only the layout knows.
struct PageField {
    enum class Kind : std::uint8_t { page, pageCount, sectionPageCount, pageOfAnchor, noteOnPage };

    Kind kind = Kind::page;
    std::optional<std::int32_t> format;  // a NumberFormat; none: as the section numbers its pages
    std::string anchor;
    const Footnote* note = nullptr;  // whose number it is, where notes are counted anew on each page
    std::string stored;              // stands in while the number is unknown
};

struct Tab {};

/// A tab that aligns to the margins or the indents, whatever the stops are.
struct PositionTab {
    TabStop::Kind alignment = TabStop::Kind::start;
    bool toIndents = false;
    Leader leader = Leader::none;
};

struct Break {
    enum class Kind : std::uint8_t { line, column, page };

    Kind kind = Kind::line;
    bool clearLeft = false;  // the next line begins below the floats on this side
    bool clearRight = false;
};

/// A place that links and page references lead to.
struct Anchor {
    std::string name;
};

/// The rule in the paragraph above the notes.
struct NoteSeparator {
    bool fullWidth = false;
};

struct Inline {
    /// A string is text: U+00AD is a soft hyphen, U+2011 a hyphen that never breaks. A footnote has no width: it
    /// follows the text of its mark, as a float stands for its anchor.
    using Content = std::variant<std::string, Tab, PositionTab, Break, PageField, Anchor, NoteSeparator,
                                 std::shared_ptr<const Footnote>, std::shared_ptr<const Drawing>,
                                 std::shared_ptr<const Float>, std::shared_ptr<const Equation>>;

    Content content;
    const TextStyle* style = nullptr;   // never null in a tree
    const std::string* link = nullptr;  // as AddLink takes it
};

struct Paragraph {
    const ParagraphStyle* style = nullptr;  // neither is null in a tree
    const TextStyle* mark = nullptr;
    std::vector<Inline> inlines;
    /// So many inlines at the beginning are the label of a list item, with the tab or blank behind it.
    std::size_t labelLength = 0;
    TabStop::Kind labelAlignment = TabStop::Kind::start;
    std::int32_t list = 0;  // the same for the items of one list; 0 outside of lists
};

/// Whether it holds nothing but places that links lead to.
inline bool isEmpty(const Paragraph& paragraph) {
    return std::ranges::all_of(paragraph.inlines,
                               [](const Inline& item) { return std::holds_alternative<Anchor>(item.content); });
}

/// Paragraphs or a table outside of the flow.
struct Frame {
    Blocks blocks;
    std::optional<Length> width;  // none: as wide as its text
    Length height = 0;
    bool exactHeight = false;
    std::int32_t dropCapLines = 0;
    bool dropCapInMargin = false;
};

/// Where a float lies in one direction.
struct Position {
    /// `text` is the column or the paragraph, `character` the anchor or its line. Start is left or top.
    enum class From : std::uint8_t {
        page,
        margin,
        text,
        character,
        startMargin,
        endMargin,
        insideMargin,
        outsideMargin
    };
    enum class Alignment : std::uint8_t { offset, start, centre, end, inside, outside };

    From from = From::text;
    Alignment alignment = Alignment::offset;
    Length offset = 0;
    std::optional<double> percent;  // of the reference, in place of the offset
};

/// An anchored drawing, a frame, a drop cap or a floating table.
struct Float {
    enum class Wrap : std::uint8_t { none, square, tight, topAndBottom };
    enum class Side : std::uint8_t { both, left, right, largest };
    struct Corner {
        double x = 0, y = 0;  // shares of the float's width and height
    };
    struct RelativeSize {
        Position::From of = Position::From::page;
        double percent = 0;
    };

    std::variant<std::shared_ptr<const Drawing>, Frame> content;
    Position horizontal, vertical;
    std::optional<RelativeSize> width, height;  // in place of a drawing's own
    Wrap wrap = Wrap::none;
    Side side = Side::both;
    Sides<Length> distances;
    std::vector<Corner> polygon;  // of a tight wrap
    bool behindText = false;
    bool inCell = true;  // in a table it is placed from its cell
    bool mayOverlap = true;
    std::int64_t zOrder = 0;
};

/// A float among the blocks is anchored at the top of what follows it.
struct Block : std::variant<Paragraph, Table, std::shared_ptr<const Float>> {
    using variant::variant;
};

}  // namespace folioport::layout
