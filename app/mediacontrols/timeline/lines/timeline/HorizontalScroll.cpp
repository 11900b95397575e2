/*
 * Translates between a ruler's view in positions and a scroll bar's whole steps. showView() sets
 * unit_, the positions per step, and moveView() multiplies by it, so a bar has to be shown before
 * it can move the view properly.
 */
#include "app/mediacontrols/timeline/lines/timeline/HorizontalScroll.h"

#include <algorithm>
#include <cmath>

#include "app/mediacontrols/timeline/ruler/TDorvScaleSlider3.h"

namespace folioport::mediacontrols {

bool HorizontalScroll::isZoomed(const TDorvScaleSlider3& scale) {
    constexpr double same = 0.0001;
    return std::abs(scale.StartView() - scale.MinPos()) > same || std::abs(scale.EndView() - scale.MaxPos()) > same;
}

void HorizontalScroll::showView(const TDorvScaleSlider3& scale) {
    constexpr double longest = 1e9;  // steps
    const double range = scale.MaxPos() - scale.MinPos(), span = scale.EndView() - scale.StartView();
    // Keeps step counts within an int: a range of 5e9 gives a unit of 5 and 1e9 steps, while
    // ranges up to 1e9 use one step per position.
    unit_ = std::max(range / longest, 1.0);
    const auto steps = [this](double length) { return static_cast<int>(length / unit_); };
    isShowing_ = true;
    bar_.SetRange(0, std::max(steps(range) - 1, 0), std::max(steps(span), 1));
    bar_.SetLargeChange(std::max(steps(range * 0.05), 1));
    bar_.SetSmallChange(std::max(steps(span * 0.05), 1));
    bar_.SetPosition(steps(scale.StartView() - scale.MinPos()));
    isShowing_ = false;
}

void HorizontalScroll::moveView(TDorvScaleSlider3& scale) const {
    // The bar may report a change while showView() sets it; obeying that would move the view to a
    // half-updated place.
    if (isShowing_) return;
    const double span = scale.EndView() - scale.StartView();
    // Steps are truncated, so the last one is taken as the exact end; otherwise the final
    // positions could stay out of view.
    const bool isAtEnd = bar_.Position() == bar_.maximum();
    const double start = isAtEnd ? scale.MaxPos() - span : scale.MinPos() + bar_.Position() * unit_;
    scale.SetViewRange(start, start + span);
}

}  // namespace folioport::mediacontrols
