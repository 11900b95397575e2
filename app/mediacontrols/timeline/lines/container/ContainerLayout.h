#pragma once

#include <QPointer>

#include "app/controls/SkinScrollBar.h"
#include "app/mediacontrols/timeline/lines/container/ItemList.h"

namespace folioport::mediacontrols {

class TDorvLineContainer3;

/// Stacks the groups and lines of a container. The first ones can be fixed; the others scroll below them.
class ContainerLayout {
public:
    ContainerLayout(TDorvLineContainer3& container, const ItemList& items) : container_(container), items_(items) {}

    /// Does all that is left to do: numbers and places of the items, their controls, and the range of the scroll bar.
    void layoutAll();
    void invalidate();

    /// Counts groups, and lines outside them.
    int fixedEntries() const { return fixedEntries_; }
    void setFixedEntries(int count);
    /// The position of the first item that scrolls.
    int firstScrolling() const { return items_.positionOfEntry(fixedEntries_); }
    int fixedHeight() const { return fixedHeight_; }

    int scrollPos() const { return scrollPos_; }
    void scrollTo(int position);
    int overflow() const { return overflow_; }
    void setScrollBar(controls::SkinScrollBar* bar);
    void makeVisible(const TDorvBaseLine3* item);

private:
    int heightOf(int first, int last) const;
    int stack(int first, int last, int y);
    void giveRange();

    TDorvLineContainer3& container_;
    const ItemList& items_;
    QPointer<controls::SkinScrollBar> scrollBar_;
    int fixedEntries_ = 0, fixedHeight_ = 0;
    int scrollPos_ = 0, overflow_ = 0;
    bool isValid_ = true;
};

}  // namespace folioport::mediacontrols
