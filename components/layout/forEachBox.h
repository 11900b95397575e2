#pragma once

#include "components/layout/Box.h"

namespace folioport::layout {

/// Calls `visit(content, rect)` for all boxes of one kind, however deep they lie. The rectangles count from where those
/// of `boxes` do; inside turned text they are only near the truth.
template <class Content, class Visit>
void forEachBox(const Boxes& boxes, Visit&& visit, Length x = 0, Length y = 0) {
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
