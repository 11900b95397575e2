#pragma once

#include <QScrollBar>
#include <functional>

#include "app/controls/SkinControl.h"
#include "platform/object/Listeners.h"

namespace folioport::controls {

/// A flat scroll bar over the range Min to Max, of which PageSize is in view. Its last position is Max − PageSize + 1.
class SkinScrollBar : public QScrollBar, public SkinControl {
public:
    explicit SkinScrollBar(Qt::Orientation orientation, QWidget* parent = nullptr);

    int Min() const { return minimum(); }
    void SetMin(int value);
    int Max() const { return max_; }
    void SetMax(int value);
    int PageSize() const { return pageSize_; }
    void SetPageSize(int value);
    /// Min, Max and PageSize at once; the position is moved, and told, once at most.
    void SetRange(int min, int max, int pageSize);
    int Position() const { return value(); }
    void SetPosition(int value) { setValue(value); }
    int SmallChange() const { return singleStep(); }
    void SetSmallChange(int value) { setSingleStep(value); }
    int LargeChange() const { return pageStep(); }
    void SetLargeChange(int value) { setPageStep(value); }

    void SetSkinData(Skin* skin) override;
    void ChangeSkinData() override;

    /// The position has changed.
    std::function<void(SkinScrollBar*)> OnChange;
    /// The arrow that increases (up) or decreases (down) the position; in place of a step of SmallChange.
    std::function<void(SkinScrollBar*)> OnUpButtonClick, OnDownButtonClick;

protected:
    void initStyleOption(QStyleOptionSlider* option) const override;

private:
    void act(int action);

    int max_ = 100, pageSize_ = 1;
    Skin* skin_ = nullptr;
    Subscription skinSubscription_;
};

}  // namespace folioport::controls
