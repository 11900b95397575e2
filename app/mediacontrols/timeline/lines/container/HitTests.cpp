/*
 * Finds the row under a point by its height, then looks deeper. The function hit() tells the parts
 * of a row apart, such as its edges and its head. For objects on a track, x is counted from the
 * head column, and the selections there come with the selected one in front; objectsAt() also goes
 * through their envelopes.
 */
#include "app/mediacontrols/timeline/lines/container/HitTests.h"

#include <algorithm>

#include "app/mediacontrols/timeline/clips/envelope/TDorvEnvelope3.h"
#include "app/mediacontrols/timeline/clips/selection/TDorvSelection3.h"
#include "app/mediacontrols/timeline/lines/container/ItemList.h"
#include "app/mediacontrols/timeline/lines/line/TDorvLine3.h"
#include "app/mediacontrols/timeline/lines/line/TDorvLineGroup3.h"

namespace folioport::mediacontrols {

// Lines of a closed group share the place of its header, so isShown() has to come first. With a
// fixed height of 40, a scrolling item from 30 to 90 counts only from 40 on.
bool HitTests::isAtHeight(const TDorvBaseLine3* item, int y) const {
    if (!item->isShown()) return false;
    const QRect rect = item->DrawRect();
    return y >= rect.y() && y < rect.y() + rect.height() && (y >= container_.fixedHeight() || container_.isFixed(item));
}

HitTests::Hit HitTests::hit(const QPoint& point, const TDorvBaseLine3* item) const {
    constexpr int border = 2, bottomEdge = 4;
    // At a width of 100, x from 2 to 98 is inside.
    if (!container_.rect().adjusted(border, border, 1 - border, 1 - border).contains(point))
        return TDorvLineContainer3::onBorder;
    if (!item || !isAtHeight(item, point.y())) return TDorvLineContainer3::onNothing;
    const QRect rect = item->DrawRect();
    // Takes the lowest three rows, 57 to 59 for an item at 0 with height 60, and comes before the
    // group and head tests, so resizing wins.
    if (container_.ResizeLine && point.y() > rect.y() + rect.height() - bottomEdge)
        return TDorvLineContainer3::onBottomEdge;
    // The group's answer is cast as it is, so its values must match those of Hit.
    if (item->ItemKind() == TDorvDrawItem3::groupItem)
        return static_cast<Hit>(const_cast<TDorvBaseLine3*>(item)->HitTest(point));
    const TDorvTLLineHeadType style = container_.Param().HeadStyle;
    const int headEdge = item->WidthHead();
    // With the head's edge at 81 the handle reaches from 74 to 84.
    if ((style == lhtMouse || style == lhtAll) && point.x() > headEdge - 8 && point.x() < headEdge + 4)
        return TDorvLineContainer3::onHeadEdge;
    return point.x() < container_.Param().HeadWidth ? TDorvLineContainer3::onLineHead : TDorvLineContainer3::onTrack;
}

TDorvBaseLine3* HitTests::itemAt(const QPoint& point, Hit& hit) const {
    for (const auto& item : container_.Param().Items) {
        hit = this->hit(point, item.get());
        // The border doesn't depend on the item, so the search can end here.
        if (hit == TDorvLineContainer3::onBorder) return nullptr;
        if (hit != TDorvLineContainer3::onNothing) return item.get();
    }
    hit = TDorvLineContainer3::onNothing;
    return nullptr;
}

TDorvBaseLine3* HitTests::itemAt(int y) const {
    for (const auto& item : container_.Param().Items)
        if (isAtHeight(item.get(), y)) return item.get();
    return nullptr;
}

std::vector<TDorvSelection3*> HitTests::selectionsAt(TDorvLine3* line, int x) {
    std::vector<TDorvSelection3*> selections;
    for (TDorvSelection3* selection : line->selectionsBetween(x, x))
        if (selection->Visible()) selections.push_back(selection);
    // The selected one is in front.
    if (line->Selected())
        std::ranges::stable_partition(selections,
                                      [&](auto* selection) { return selection == line->SelectSelection(); });
    return selections;
}

TDorvDrawItem3* HitTests::objectAt(const QPoint& point) const {
    TDorvBaseLine3* item = itemAt(point.y());
    TDorvLine3* line = asLine(item);
    const int x = point.x() - container_.Param().HeadWidth;
    // In the head column, on a group or outside all rows, the row itself is the answer, which may
    // be null.
    if (!line || x < 0) return item;
    const auto selections = selectionsAt(line, x);
    return selections.empty() ? item : static_cast<TDorvDrawItem3*>(selections.front());
}

// The row comes first, then each selection, followed directly by its envelopes that are hit.
std::vector<TimelineObject> HitTests::objectsAt(const QPoint& point) const {
    std::vector<TimelineObject> objects;
    TDorvBaseLine3* item = itemAt(point.y());
    if (!item) return objects;
    TDorvLine3* line = asLine(item);
    objects.push_back({item, line ? TimelineObject::line : TimelineObject::group});
    const int x = point.x() - container_.Param().HeadWidth;
    if (!line || x < 0) return objects;
    for (TDorvSelection3* selection : selectionsAt(line, x)) {
        objects.push_back({selection, TimelineObject::selection});
        // Makes the point relative to the selection: y 130 in a line at 100, with the selection at
        // 5, gives 25.
        const QPoint inside = QPoint(x, point.y() - line->DrawRect().y()) - selection->ViewRect().topLeft();
        for (int i = 0; i < selection->GetEnvelopeCount(); ++i) {
            TDorvEnvelope3* envelope = selection->GetEnvelope(i);
            const auto hit = envelope->HitTest(inside);
            if (hit == TDorvEnvelope3::onPoint) objects.push_back({selection, TimelineObject::envelopePoint, envelope});
            if (hit == TDorvEnvelope3::onLine) objects.push_back({selection, TimelineObject::envelopeLine, envelope});
        }
    }
    return objects;
}

}  // namespace folioport::mediacontrols
