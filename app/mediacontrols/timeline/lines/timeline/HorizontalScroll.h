#pragma once

#include "app/controls/SkinScrollBar.h"

namespace folioport::mediacontrols {

class TDorvScaleSlider3;

/// Keeps a scroll bar and the view of a ruler together.
class HorizontalScroll {
public:
    explicit HorizontalScroll(controls::SkinScrollBar& bar) : bar_(bar) {}

    /// The bar gets range and place of the view.
    void showView(const TDorvScaleSlider3& scale);
    /// The view goes where the bar is.
    void moveView(TDorvScaleSlider3& scale) const;
    /// Whether the view leaves something out.
    static bool isZoomed(const TDorvScaleSlider3& scale);

private:
    controls::SkinScrollBar& bar_;
    double unit_ = 1;  // positions in one step of the bar
    bool isShowing_ = false;
};

}  // namespace folioport::mediacontrols
