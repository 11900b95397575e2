/*
 * Declares the queries that a ruler can answer in place of the defaults of ParentQueries. A
 * subclass can override them further, and the ruler may be set, replaced or taken away at run
 * time.
 */
#pragma once

#include <QPointer>
#include <QWidget>

#include "app/mediacontrols/timeline/items/ParentQueries.h"

namespace folioport::mediacontrols {

class TDorvScaleSlider3;

/// Answers for a ruler. A timeline adds what it knows of its container and of itself.
class ScaleQueries : public ParentQueries {
public:
    explicit ScaleQueries(TDorvScaleSlider3* scale = nullptr) { setScale(scale); }
    /// Not owned.
    void setScale(TDorvScaleSlider3* scale);
    TDorvScaleSlider3* scale() const;

    bool hasScale() const override { return scale(); }
    bool isScaleVisible() const override;
    bool isScaleEnabled() const override;
    double minPos() const override;
    double maxPos() const override;
    double startView() const override;
    double endView() const override;
    double selectPos() const override;
    double minCursorPos() const override;
    double maxCursorPos() const override;
    double moveCursorPos() const override;
    int cursorStyle() const override;
    const TDorvMarkers3* scaleMarkers() const override;
    int posToPixel(double position) const override;
    int lenToPixels(double length) const override;
    double pixelToPos(int x) const override;
    double pixelsToLen(int width) const override;

private:
    // Becomes null by itself when the ruler is destroyed, which brings the defaults back. It is
    // kept as a QWidget because QPointer needs a complete QObject type, and the ruler is only
    // declared here.
    QPointer<QWidget> scale_;
};

}  // namespace folioport::mediacontrols
