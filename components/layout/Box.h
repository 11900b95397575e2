#pragma once

#include <span>

#include "components/layout/tree/Nodes.h"
#include "graphics/fonts/shapeText.h"

namespace folioport::layout {

struct Box;
using Boxes = std::vector<Box>;

/// Boxes that count from this box's top left corner, in the order of painting and of reading. The list is shared, so
/// what was set once can stand on many pages.
struct Group {
    enum class Role : std::uint8_t { other, numberedLine, line, row };

    std::shared_ptr<const Boxes> children;
    Role role = Role::other;  // of a line that line numbers count, of any other line, of a table's row
    bool clips = false;
    /// Turned children are set as if the box's width were its height.
    TextTurn turn = TextTurn::none;
    Length baseLine = 0;    // of a line, below its top
    Length spaceAfter = 0;  // of the paragraph that ends with this line
};

/// Glyphs of one face. The box's corner is the left end of their base line, from which their places count.
struct Glyphs {
    graphics::ShapedRun run;
    const TextStyle* style = nullptr;  // tells what the document asked for
    Length size = 0;
    Color color = 0;
    bool outline = false;
};

/// Fills the box.
struct Ground {
    Color color = 0;
};

/// A border, an underline or a like line that fills the box.
struct Rule {
    enum class Course : std::uint8_t { across, down, diagonalDown, diagonalUp };

    Border border;
    Course course = Course::across;
    bool mirrored = false;  // at the bottom or the right, where uneven strokes come in the other order
    bool cornerAtStart = false, cornerAtEnd = false;  // its strokes go on in those of another, each in its own
};

/// A drawing in the size of the box, with the boxes of its texts in the order of its shapes.
struct DrawingBox {
    const Drawing* drawing = nullptr;
    std::shared_ptr<const Boxes> texts;
};

/// A float at its place. It is painted apart from the text around it, by its z-order.
struct FloatBox {
    const Float* source = nullptr;
    std::shared_ptr<const Boxes> children;
};

struct LinkArea {
    const std::string* target = nullptr;
};

/// Something at its place: all that layout makes and paint takes. An anchor and a footnote paint nothing; they have the
/// height of their line, and tell on which page they are.
struct Box {
    Rect rect;  // in the coordinates of the box around it
    std::variant<Group, Glyphs, Ground, Rule, DrawingBox, FloatBox, LinkArea, const Anchor*, const Footnote*> content;
};

/// The rectangle around all boxes.
Rect boundsOf(const Boxes& boxes);
/// Whether two borders that meet at a corner are joined stroke by stroke.
inline bool areJoined(const Border& one, const Border& other) {
    return one && one.kind == other.kind && one.width == other.width;
}
/// Rules along the inside of a rectangle.
void addBorders(const Rect& outer, const Sides<Border>& lines, Boxes& boxes);
void moveBoxes(Boxes& boxes, Length dx, Length dy);

inline std::shared_ptr<const Boxes> shareBoxes(Boxes boxes) { return std::make_shared<const Boxes>(std::move(boxes)); }

inline Box groupBox(const Rect& rect, Boxes children, Group::Role role = Group::Role::other) {
    return {rect, Group{shareBoxes(std::move(children)), role}};
}

/// Calls `visit(content, rect)` for all boxes of one kind, however deep they lie. The rectangles count from where those
/// of `boxes` do; inside turned text they are only near the truth.
template <class Content, class Visit>
void forEachBox(std::span<const Box> boxes, Visit&& visit, Length x = 0, Length y = 0) {
    for (const Box& box : boxes) {
        const Boxes* inner = nullptr;
        if (const auto* wanted = std::get_if<Content>(&box.content)) visit(*wanted, box.rect.movedBy(x, y));
        if (const auto* group = std::get_if<Group>(&box.content)) inner = group->children.get();
        if (const auto* floating = std::get_if<FloatBox>(&box.content)) inner = floating->children.get();
        if (const auto* drawing = std::get_if<DrawingBox>(&box.content)) inner = drawing->texts.get();
        if (inner) forEachBox<Content>(*inner, visit, x + box.rect.x, y + box.rect.y);
    }
}

}  // namespace folioport::layout
