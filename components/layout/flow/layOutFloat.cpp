#include "components/layout/flow/layOutFloat.h"

#include <algorithm>

#include "components/layout/flow/FloatContents.h"

namespace folioport::layout {
namespace {

using From = Position::From;

/// All that a float can be placed from, in one direction.
struct Axis {
    Stretch paper, margins, text, character;
    bool insideIsStart = true;

    Stretch reference(From from) const {
        const Stretch start{paper.left, margins.left}, end{margins.right, paper.right};
        switch (from) {
            case From::page: return paper;
            case From::margin: return margins;
            case From::text: return text;
            case From::character: return character;
            case From::startMargin: return start;
            case From::endMargin: return end;
            case From::insideMargin: return insideIsStart ? start : end;
            case From::outsideMargin: return insideIsStart ? end : start;
        }
        return text;
    }

    Length place(const Position& position, Length size) const {
        const auto [start, end] = reference(position.from);
        switch (position.alignment) {
            case Position::Alignment::offset: break;
            case Position::Alignment::start: return start;
            case Position::Alignment::centre: return (start + end - size) / 2;
            case Position::Alignment::end: return end - size;
            case Position::Alignment::inside: return insideIsStart ? start : end - size;
            case Position::Alignment::outside: return insideIsStart ? end - size : start;
        }
        return start + (position.percent ? std::llround(*position.percent / 100 * (end - start)) : position.offset);
    }
};

/// A float of a cell, a note or a text box knows no page but the room of its story.
bool knowsPage(const Float& source, const Space& space) {
    using Story = Space::Story;
    return space.story == Story::body || space.story == Story::headerOrFooter ||
           (space.story == Story::cell && !source.inCell && space.paper.width > 0);
}

Axis across(const Float& source, const AnchorPlace& anchor, const Space& space) {
    const Stretch text{0, space.width}, character{anchor.character.x, anchor.character.x};
    if (!knowsPage(source, space)) return {text, text, text, character};
    return {
        {space.paper.x, space.paper.right()}, {space.margins.x, space.margins.right()}, text, character, space.oddPage};
}

Axis down(const Float& source, const AnchorPlace& anchor, const Space& space) {
    const Stretch text{anchor.paragraphTop, anchor.paragraphTop}, line{anchor.character.y, anchor.character.bottom()};
    if (!knowsPage(source, space)) return {{}, {}, text, line};
    return {
        {space.paper.y, space.paper.bottom()}, {space.margins.y, space.margins.bottom()}, text, line, space.oddPage};
}

void moveBelowThoseItMayNotOverlap(Rect& rect, const Float& source, const Exclusions& others) {
    const Rect below{rect.x, rect.y, rect.width, unbounded};
    std::vector<Rect> fromTop;
    for (const PlacedFloat& other : others.all()) {
        if (below.overlaps(other.rect) && !(source.mayOverlap && other.source->mayOverlap))
            fromTop.push_back(other.rect);
    }
    std::ranges::sort(fromTop, {}, &Rect::y);
    for (const Rect& other : fromTop) {
        if (rect.overlaps(other)) rect.y = other.bottom();
    }
}

/// Where a float of that size lies.
Rect placeFloat(const Float& source, Length width, Length height, const AnchorPlace& anchor, const Space& space,
                const Exclusions& others) {
    Rect rect{across(source, anchor, space).place(source.horizontal, width),
              down(source, anchor, space).place(source.vertical, height), width, height};
    // At the right of a cell that is narrower it would hang out at the left, and perhaps off the paper.
    if (!knowsPage(source, space) && source.horizontal.alignment == Position::Alignment::end && width > space.width)
        rect.x = 0;
    if (source.wrap == Float::Wrap::none) return rect;

    moveBelowThoseItMayNotOverlap(rect, source, others);
    if (knowsPage(source, space)) {
        rect.x = std::max(space.paper.x, std::min(rect.x, space.paper.right() - width));
        rect.y = std::max(space.paper.y, std::min(rect.y, space.paper.bottom() - height));
    }
    return rect;
}

}  // namespace

Length referenceWidth(From from, const Float& source, const Space& space) {
    const auto [start, end] = across(source, {}, space).reference(from);
    return end - start;
}

Length referenceHeight(From from, const Float& source, const Space& space) {
    const auto [start, end] = down(source, {}, space).reference(from);
    return end - start;
}

Box layOutFloat(const Float& source, const AnchorPlace& anchor, const Space& space, const Exclusions& others,
                const LayoutContext& context) {
    constexpr double costOfOther = 20;  // each is looked at several times
    context.work.count(costOfOther * others.all().size());
    const FloatContent& content = context.floats.of(source, space, context);
    const FloatBox box{&source, content.boxes};
    if (const PlacedFloat* fixed = others.find(source)) return {fixed->rect, box};
    Rect rect = placeFloat(source, content.width, content.height, anchor, space, others);
    if (source.horizontal.alignment == Position::Alignment::offset) rect.x += content.shift;
    return {rect, box};
}

}  // namespace folioport::layout
