/*
 * Stacks the items from top to bottom, the fixed ones first, and shifts the others by the scroll
 * position. Setters only mark the layout as invalid and post a request; layoutAll() does the work
 * and returns at once while the layout is valid. The scroll bar gets its range from here and sends
 * its position back through scrollTo().
 */
#include "app/mediacontrols/timeline/lines/container/ContainerLayout.h"

#include <QCoreApplication>
#include <QEvent>
#include <algorithm>

#include "app/mediacontrols/timeline/lines/container/TDorvLineContainer3.h"
#include "app/mediacontrols/timeline/lines/line/TDorvLine3.h"
#include "app/mediacontrols/timeline/lines/line/TDorvLineGroup3.h"

namespace folioport::mediacontrols {

void ContainerLayout::invalidate() {
    if (!isValid_) return;
    isValid_ = false;
    QCoreApplication::postEvent(&container_, new QEvent(QEvent::LayoutRequest));
}

void ContainerLayout::layoutAll() {
    // A bar that comes or goes resizes the container.
    for (int pass = 0; pass < 3 && !isValid_; ++pass) {
        // Set before the work, so that an invalidate() from a call below leads to another pass.
        // What is still invalid after three passes waits for the posted event.
        isValid_ = true;
        const int first = firstScrolling();
        const int height = heightOf(first, items_.count());
        fixedHeight_ = heightOf(0, first);
        // With 40 fixed, 300 scrolling and a height of 200, the overflow is 140.
        overflow_ = height > 0 ? std::max(fixedHeight_ + height - container_.height(), 0) : 0;
        scrollPos_ = std::clamp(scrollPos_, 0, scrollBar_ ? overflow_ : 0);

        items_.number();
        stack(first, items_.count(), stack(0, first, 0) - scrollPos_);
        for (int i = 0; i < items_.count(); ++i)
            if (TDorvLine3* line = asLine(items_.at(i))) line->placeControls(i < first ? 0 : fixedHeight_);
        container_.itemsMoved();
        giveRange();
        if (container_.OnItemsChanged) container_.OnItemsChanged();
    }
}

int ContainerLayout::heightOf(int first, int last) const {
    int height = 0;
    for (int i = first; i < last; ++i)
        if (items_.at(i)->isShown()) height += items_.at(i)->GetHeight();
    return height;
}

// Hidden items get a place too: under a closed group at 0 with height 20, its lines lie at 0 and
// the next shown item at 20.
int ContainerLayout::stack(int first, int last, int y) {
    int header = y;  // where the lines of a closed group lie
    for (int i = first; i < last; ++i) {
        TDorvBaseLine3* item = items_.at(i);
        const bool isShown = item->isShown();
        if (isShown) header = y;
        item->SetDrawRect({0, isShown ? y : header, container_.width(), item->GetHeight()});
        if (isShown) y += item->GetHeight();
    }
    return y;
}

void ContainerLayout::giveRange() {
    if (!scrollBar_) return;
    const int page = std::max(container_.height(), 1);
    scrollBar_->SetSmallChange(std::max(container_.Param().LineHeight / 10, 1));
    scrollBar_->SetLargeChange(std::max(container_.Param().LineHeight, 1));
    scrollBar_->SetRange(0, overflow_ + page - 1, page);
    // If the bar reports this position back, scrollTo() finds it unchanged and stops.
    scrollBar_->SetPosition(scrollPos_);
}

void ContainerLayout::setFixedEntries(int count) {
    if (count < 0 || count == fixedEntries_) return;
    fixedEntries_ = count;
    invalidate();
}

// Not clamped here: only the next layout knows the overflow.
void ContainerLayout::scrollTo(int position) {
    if (position == scrollPos_) return;
    scrollPos_ = position;
    invalidate();
}

void ContainerLayout::setScrollBar(controls::SkinScrollBar* bar) {
    if (bar == scrollBar_) return;
    // The old bar's handler holds this object and must not call it any more.
    if (scrollBar_) scrollBar_->OnChange = nullptr;
    scrollBar_ = bar;
    if (bar) bar->OnChange = [this](controls::SkinScrollBar* changed) { scrollTo(changed->Position()); };
    invalidate();
}

void ContainerLayout::makeVisible(const TDorvBaseLine3* item) {
    layoutAll();
    const int position = items_.positionOf(item);
    // Also catches −1, for an item that isn't in the list.
    if (position < firstScrolling() || !item->isShown()) return;
    const QRect rect = item->DrawRect();
    const int top = rect.y();
    int bottom = top + rect.height();
    if (const TDorvLineGroup3* group = asGroup(item); group && group->Expanded())
        bottom = top + heightOf(position, items_.behind(position));
    // What lies too high, or doesn't fit, is aligned at its top; otherwise the view moves just far
    // enough to show the bottom.
    if (top < fixedHeight_ || bottom - top >= container_.height() - fixedHeight_)
        scrollTo(scrollPos_ + top - fixedHeight_);
    else if (bottom > container_.height())
        scrollTo(scrollPos_ + bottom - container_.height());
}

}  // namespace folioport::mediacontrols
