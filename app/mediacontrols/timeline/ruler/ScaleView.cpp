/*
 * Keeps the view ordered and inside its range, and converts between positions and pixels by the
 * ratio of the span to the ruler's width.
 */
#include "app/mediacontrols/timeline/ruler/ScaleView.h"

#include <algorithm>
#include <cmath>

#include "app/mediacontrols/timeline/items/ParentQueries.h"

namespace folioport::mediacontrols {

namespace {

// Clamped before the cast, since converting a double that int cannot hold is undefined. NaN passes
// the clamp, so callers must keep it out.
int toWholePixel(double pixel) {
    constexpr double farthest = ParentQueries::farthestPixel;
    return static_cast<int>(std::clamp(pixel, -farthest, farthest));
}

}  // namespace

double ScaleView::last() const { return std::max(min_, max_); }

void ScaleView::setRange(double min, double max) {
    min_ = min;
    max_ = max;
    start_ = std::max(start_, min_);
    end_ = std::min(end_, last());
    if (span() >= std::min(1.0, last() - min_)) return;
    // Nothing is left in view.
    start_ = min_;
    end_ = last();
}

void ScaleView::setView(double start, double end) {
    // The braces make minmax return values; with two plain arguments it would return references to
    // temporaries that are gone.
    const auto [first, second] = std::minmax({std::clamp(start, min_, last()), std::clamp(end, min_, last())});
    const double least = std::min(1.0, last() - min_);
    // In a range of 0 to 100, a view of 100 to 100 becomes 99 to 100, and 0 to 0 becomes 0 to 1.
    start_ = second - first < least ? std::max(second - least, min_) : first;
    end_ = std::max(second, start_ + least);
}

void ScaleView::scroll(double delta) {
    delta = std::clamp(delta, min_ - start_, last() - end_);
    setView(start_ + delta, end_ + delta);
}

int ScaleView::toPixel(double position, int width) const {
    return toWholePixel(std::floor((span() > 0 ? (position - start_) * width / span() : position) + 0.5));
}

double ScaleView::toPosition(double x, int width) const { return width > 0 ? start_ + x * span() / width : x; }

int ScaleView::toWidth(double length, int width) const {
    // Halves go down here but up in toPixel(): 2.5 gives a width of 2 but pixel 3.
    return toWholePixel(std::ceil((span() > 0 ? length * width / span() : length) - 0.5));
}

double ScaleView::toLength(double pixels, int width) const {
    return width > 0 && span() > 0 ? pixels * span() / width : pixels;
}

}  // namespace folioport::mediacontrols
