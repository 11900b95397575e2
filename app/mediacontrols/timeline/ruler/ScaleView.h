#pragma once

namespace folioport::mediacontrols {

/// A range of positions and the part of it that is in view. The view is always ordered, inside the range, and at least
/// one unit wide where the range is.
class ScaleView {
public:
    double min() const { return min_; }
    double max() const { return max_; }
    double start() const { return start_; }
    double end() const { return end_; }
    double span() const { return end_ - start_; }

    /// While `min` lies above `max` the range is empty.
    void setRange(double min, double max);
    void setView(double start, double end);
    /// Moves the view as far as the range goes.
    void scroll(double delta);

    /// The pixel of a position in a ruler that is `width` wide, rounded once.
    int toPixel(double position, int width) const;
    double toPosition(double x, int width) const;
    int toWidth(double length, int width) const;
    double toLength(double pixels, int width) const;

private:
    double last() const;

    double min_ = 0, max_ = 9000;
    double start_ = min_, end_ = max_;
};

}  // namespace folioport::mediacontrols
