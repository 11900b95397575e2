#include "components/layout/flow/layOutDrawing.h"

#include <algorithm>

#include "components/layout/flow/flowBlocks.h"
#include "components/layout/text/ShapedParagraphs.h"
#include "components/layout/tree/Drawing.h"

namespace folioport::layout {
namespace {

/// The text of a shape, set but not yet placed. Width and height are those of its lines, however they are turned.
struct SetText {
    Boxes boxes;
    Length width = 0, height = 0;
};

Rect textAreaOf(const TextBox& text, const Rect& shape) {
    const auto [top, right, bottom, left] = text.insets;
    return {shape.x + left, shape.y + top, std::max<Length>(shape.width - left - right, 0),
            std::max<Length>(shape.height - top - bottom, 0)};
}

std::optional<Color> groundOf(const Shape& shape) {
    for (const auto& layer : shape.layers) {
        const auto* figure = std::get_if<Figure>(&layer);
        if (figure && figure->paint.fill && !figure->paint.fill->gradient) return figure->paint.fill->color;
    }
    return std::nullopt;
}

SetText setText(const Shape& shape, const Rect& area, const LayoutContext& context) {
    constexpr Length longestLine = points(1584);
    const TextBox& text = *shape.text;
    Space space{.width = text.turn == TextTurn::none ? area.width : area.height, .ground = groundOf(shape)};
    if (!text.wraps) {
        const Length unbroken = std::min(widthsOf(text.blocks, context).preferred, longestLine);
        space.width = text.fitsShape ? unbroken : std::max(space.width, unbroken);
    }
    Flowed flowed = flowBlocks(text.blocks, {}, space, context);
    return {std::move(flowed.boxes), space.width, flowed.height + flowed.spaceAfter};
}

/// How much further down a line may stand than in Word: a font that runs wider than the missing one makes more lines.
Length doubtAbout(const Boxes& text, Length height, const LayoutContext& context) {
    constexpr Length oneLine = points(15);
    bool hasSameWidths = true;
    forEachBox<Glyphs>(text, [&](const Glyphs& letters, const Rect&) {
        if (!letters.style) return;
        const graphics::Font& font = context.paragraphs.fonts().of(*letters.style).letters->font();
        hasSameWidths &= font.sameWidths && font.file == letters.run.font;
    });
    return hasSameWidths ? onePoint : std::max(oneLine, height / 10);
}

/// Leaves out the lines that begin below their area, as Word does, but never the first.
void dropLinesBelow(SetText& set, const TextBox& text, const Rect& area, const LayoutContext& context) {
    const Length room = text.turn == TextTurn::none ? area.height : area.width;
    if (set.height <= room) return;
    const auto first =  // below the ground and the borders of its paragraph
        std::ranges::find_if(set.boxes, [](const Box& box) { return std::holds_alternative<Group>(box.content); });
    if (first == set.boxes.end()) return;
    const Length end = std::max(room + doubtAbout(set.boxes, room, context), first->rect.y);
    std::erase_if(set.boxes, [&](const Box& line) { return line.rect.y > end; });
}

/// The last line may end beyond the area.
Box placeText(SetText set, const TextBox& text, const Rect& area) {
    const Length free = (text.turn == TextTurn::none ? area.height : area.width) - set.height;
    if (text.alignment == VerticalAlignment::centre) moveBoxes(set.boxes, 0, free / 2);
    if (text.alignment == VerticalAlignment::bottom) moveBoxes(set.boxes, 0, free);
    Box box = groupBox(area, std::move(set.boxes));
    std::get<Group>(box.content).turn = text.turn;
    return box;
}

Rect fittedTo(const SetText& set, const TextBox& text) {
    const auto [top, right, bottom, left] = text.insets;
    const bool isTurned = text.turn != TextTurn::none;
    return {0, 0, (isTurned ? set.height : set.width) + left + right,
            (isTurned ? set.width : set.height) + top + bottom};
}

}  // namespace

Box layOutDrawing(const Drawing& drawing, Length width, Length height, const LayoutContext& context) {
    Rect whole{0, 0, width, height};
    Boxes texts;
    for (const Shape& shape : drawing.shapes) {
        if (!shape.text) continue;
        Rect area = textAreaOf(*shape.text, scaled(shape.rect, drawing.scaleTo(whole)));
        SetText set = setText(shape, area, context);
        const bool isAllOfIt = drawing.shapes.size() == 1 && shape.rect == Rect{0, 0, drawing.width, drawing.height};
        if (shape.text->fitsShape && isAllOfIt) {
            whole = fittedTo(set, *shape.text);
            area = textAreaOf(*shape.text, whole);
        } else if (!shape.text->fitsShape && !shape.text->overflows &&
                   shape.text->alignment == VerticalAlignment::top) {
            dropLinesBelow(set, *shape.text, area, context);
        }
        texts.push_back(placeText(std::move(set), *shape.text, area));
    }
    return {whole, DrawingBox{&drawing, texts.empty() ? nullptr : std::make_shared<const Boxes>(std::move(texts))}};
}

}  // namespace folioport::layout
