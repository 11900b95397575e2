#pragma once

#include <QPainter>
#include <QRect>

namespace folioport::controls {

/// While it lives, its painter counts in device pixels, so that edges can be placed without blur or seam at any ratio.
class DevicePixels {
public:
    explicit DevicePixels(QPainter& painter);
    ~DevicePixels();
    DevicePixels(const DevicePixels&) = delete;
    DevicePixels& operator=(const DevicePixels&) = delete;

    /// A rectangle of the painter's former coordinates; rectangles that touch there do so here.
    QRect map(const QRectF& rect) const;
    /// A length in device pixels, at least one.
    int map(qreal length) const;
    qreal ratio() const { return ratio_; }

private:
    QPainter& painter_;
    QTransform transform_;
    qreal ratio_;
};

}  // namespace folioport::controls
