#pragma once

#include <vector>

#include "graphics/fonts/shapeText.h"
#include "graphics/metafiles/device/DeviceState.h"
#include "graphics/metafiles/records/Text.h"

namespace folioport::graphics::metafiles {

/// A text, shaped and placed. Its own coordinates are about logical units from the left end of its base line.
class TextLine {
public:
    TextLine(const Text& text, const DeviceState& state);

    const Matrix& toDevice() const { return toDevice_; }
    /// As FontSize takes it, when the line's coordinates stand for millimetres.
    double size() const { return em_ / millimetresPerPoint; }
    const std::vector<ShapedRun>& runs() const { return runs_; }
    /// What an opaque background fills.
    Box cell() const;
    /// The lines under and through the text.
    const Path& lines() const { return lines_; }
    Path outline() const;
    /// The current position after this text.
    Point nextPosition() const { return nextPosition_; }

private:
    void shape(const Text& text, const DeviceState& state, double advanceFactor);
    void placeClusters(std::span<const Point> advances, double factor);
    void align(const Text& text, const DeviceState& state);
    void addLine(double y);

    Font font_;
    Matrix toDevice_;
    double em_ = 0;
    std::vector<ShapedRun> runs_;
    Point end_;
    Path lines_;
    Point nextPosition_;
};

}  // namespace folioport::graphics::metafiles
