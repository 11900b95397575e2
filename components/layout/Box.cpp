#include "components/layout/Box.h"

#include <algorithm>

namespace folioport::layout {

Rect boundsOf(const Boxes& boxes) {
    if (boxes.empty()) return {};
    Length left = unbounded, top = unbounded, right = -unbounded, bottom = -unbounded;
    for (const Box& box : boxes) {
        left = std::min(left, box.rect.x);
        top = std::min(top, box.rect.y);
        right = std::max(right, box.rect.right());
        bottom = std::max(bottom, box.rect.bottom());
    }
    return {left, top, right - left, bottom - top};
}

void addBorders(const Rect& outer, const Sides<Border>& lines, Boxes& boxes) {
    const auto add = [&](const Border& line, const Rect& rect, Rule::Course course, bool mirrored) {
        const bool isLevel = course == Rule::Course::across;
        if (line)
            boxes.push_back({rect, Rule{line, course, mirrored, areJoined(line, isLevel ? lines.left : lines.top),
                                        areJoined(line, isLevel ? lines.right : lines.bottom)}});
    };
    const auto& [top, right, bottom, left] = lines;
    add(top, {outer.x, outer.y, outer.width, top.width}, Rule::Course::across, false);
    add(bottom, {outer.x, outer.bottom() - bottom.width, outer.width, bottom.width}, Rule::Course::across, true);
    add(left, {outer.x, outer.y, left.width, outer.height}, Rule::Course::down, false);
    add(right, {outer.right() - right.width, outer.y, right.width, outer.height}, Rule::Course::down, true);
}

void moveBoxes(Boxes& boxes, Length dx, Length dy) {
    for (Box& box : boxes) box.rect = box.rect.movedBy(dx, dy);
}

}  // namespace folioport::layout
