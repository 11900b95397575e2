#pragma once

#include "app/mediacontrols/timeline/items/TDorvBaseLine3.h"
#include "app/mediacontrols/timeline/lines/container/gestures/ContainerDrag.h"

namespace folioport::mediacontrols {

/// A line or a whole group is dragged to another place.
class ItemDrag : public ContainerDrag {
public:
    ItemDrag(TDorvLineContainer3& container, TDorvBaseLine3* item) : ContainerDrag(container), item_(item) {}

    bool begin(const QPoint& point) override;
    void moveTo(const QPoint& point) override;
    void drop() override;
    void end() override;
    void draw(QPainter& painter) const override;
    bool needs(const TDorvDrawItem3* item) const override { return item == item_; }
    void forget(const TDorvDrawItem3* item) override;
    const TDorvBaseLine3* source() const override { return item_; }

private:
    TDorvLineGroup3* groupAt(int target, const QPoint& point) const;
    void tellMove();
    /// The position before which the item lands. −1: a group stays where it is, and nobody hears of it.
    int landing() const;
    int landingOfLine() const;
    int landingOfGroup() const;

    TDorvBaseLine3* item_;
    int target_ = -1;
    TDorvLineGroup3* group_ = nullptr;  // will hold the line
    bool isAccepted_ = false;
};

}  // namespace folioport::mediacontrols
