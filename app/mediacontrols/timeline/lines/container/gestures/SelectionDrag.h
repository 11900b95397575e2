#pragma once

#include "app/mediacontrols/timeline/lines/container/gestures/ContainerDrag.h"

namespace folioport::mediacontrols {

/// A selection is dragged along its line or to another one. A frame shows where it would land.
class SelectionDrag : public ContainerDrag {
public:
    SelectionDrag(TDorvLineContainer3& container, TDorvSelection3* selection);

    bool begin(const QPoint& point) override;
    void moveTo(const QPoint& point) override;
    void drop() override;
    void draw(QPainter& painter) const override;
    bool needs(const TDorvDrawItem3* item) const override;
    void forget(const TDorvDrawItem3* item) override;
    const TDorvBaseLine3* source() const override;

private:
    void place();
    bool hasPlace() const { return target_ && isAccepted_ && place_ != 0; }
    void showGuides() const;
    void drawInsertion(QPainter& painter) const;

    TDorvSelection3* selection_;
    TDorvLine3* line_;
    TDorvLine3* target_ = nullptr;  // null over a group
    int pointerX_ = 0;
    double grabOffset_ = 0;  // from the start of the selection to the grabbed point
    bool isAccepted_ = false;
    int place_ = 0;
    int insertIndex_ = 0;
};

}  // namespace folioport::mediacontrols
