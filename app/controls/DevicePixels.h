#pragma once

#include <QPainter>
#include <QRect>
#include <algorithm>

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
    /// Not rounded.
    QPointF map(const QPointF& point) const { return toDevice_.map(point); }
    /// The whole pixels of a length, at least one: a thin line stays thin at 1.5.
    int map(qreal length) const { return wholePixels(length, ratio()); }
    static int wholePixels(qreal length, qreal ratio) { return std::max(1, static_cast<int>(length * ratio + 0.01)); }
    /// Device pixels in one of the former units.
    qreal ratio() const { return toDevice_.m11(); }

private:
    QPainter& painter_;
    QTransform world_, toDevice_;
};

}  // namespace folioport::controls
