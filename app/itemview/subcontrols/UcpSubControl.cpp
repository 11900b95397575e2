/*
 * Computes where a sub-control lies within an area and links it to its owner. The rectangle is
 * worked out anew for each area from offsets, size and anchors, one axis at a time. Repaints,
 * events and cursor changes climb from the control through its layout and the layouts to the
 * owner; a control without that chain does nothing and is neither active nor down.
 */
#include "app/itemview/subcontrols/UcpSubControl.h"

#include <algorithm>
#include <cstdint>

#include "app/itemview/container/rectangles.h"
#include "app/itemview/subcontrols/UcpSubControlsOwner.h"

namespace folioport::itemview {
namespace {

int controlPixels(int value, int whole) {
    // A negative value is a percentage of the whole: -25 of 200 gives 50. The product is taken in
    // 64 bits so that it can't overflow.
    return value >= 0 ? value : static_cast<int>(-std::int64_t{value} * whole / 100);
}

/// One axis of a control's rectangle: begin and end inside an area that begins at 0 and is `whole` long.
std::pair<int, int> controlSpan(int whole, int before, int after, int size, bool keepsBefore, bool keepsAfter) {
    before = controlPixels(before, whole);
    after = whole - controlPixels(after, whole);
    size = controlPixels(size, whole);
    // With a whole of 200, a size of 50 and 10 kept after it, the far anchor alone gives 140 to
    // 190, and no anchor gives 75 to 125.
    if (!keepsBefore) before = keepsAfter ? after - size : (whole - size) / 2;
    // With both anchors the offsets decide and the size is ignored.
    if (!keepsBefore || !keepsAfter) after = before + size;
    before = std::clamp(before, 0, whole);
    // The end is clamped against the beginning, which is already in range. A control that doesn't
    // fit becomes shorter or empty, never inverted.
    return {before, std::clamp(after, before, whole)};
}

}  // namespace

void UcpSubControl::SetCursor(Qt::CursorShape cursor) {
    if (cursor == cursor_) return;
    cursor_ = cursor;
    if (layouts() && layouts()->Owner()) layouts()->Owner()->SubControlsSetCursor();
}

QRect UcpSubControl::GetControlRect(const QRect& area) const {
    if (area.isEmpty()) return {};
    const auto [left, right] =
        controlSpan(area.width(), leftOffset_, rightOffset_, width_, anchors_ & Qt::LeftEdge, anchors_ & Qt::RightEdge);
    const auto [top, bottom] = controlSpan(area.height(), topOffset_, bottomOffset_, height_, anchors_ & Qt::TopEdge,
                                           anchors_ & Qt::BottomEdge);
    // The spans count from 0, so the result is moved to where the area begins.
    return rectOfEdges(left, top, right, bottom).translated(area.topLeft());
}

void UcpSubControl::Invalidate() {
    if (layouts() && layouts()->Owner()) layouts()->Owner()->SubControlsInvalidate();
}

bool UcpSubControl::IsActive(const QRect& rect) const { return layouts() && layouts()->IsActive(rect); }
bool UcpSubControl::IsLeftDown(const QRect& rect) const { return layouts() && layouts()->IsDown(Qt::LeftButton, rect); }
bool UcpSubControl::IsRightDown(const QRect& rect) const {
    return layouts() && layouts()->IsDown(Qt::RightButton, rect);
}

void UcpSubControl::HandleEvent(const UcpScEventDescription& event) {
    // The event is passed by address and lives only for this call, so the owner must not keep the
    // pointer.
    if (layouts() && layouts()->Owner()) layouts()->Owner()->SubControlsOnEvent(&event);
}

UcpScLayouts* UcpSubControl::layouts() const { return owner_ ? owner_->Owner() : nullptr; }

}  // namespace folioport::itemview
