#include "app/controls/DevicePixels.h"

#include <cmath>

namespace folioport::controls {

DevicePixels::DevicePixels(QPainter& painter)
    : painter_(painter), world_(painter.worldTransform()), toDevice_(painter.deviceTransform()) {
    painter.resetTransform();
    painter.setWorldTransform(painter.deviceTransform().inverted());
}

DevicePixels::~DevicePixels() { painter_.setWorldTransform(world_); }

QRect DevicePixels::map(const QRectF& rect) const {
    auto round = [](const QPointF& point) {
        // Halves go up on both sides of 0, so that equal rectangles stay equal wherever they stand.
        return QPoint(static_cast<int>(std::floor(point.x() + 0.5)), static_cast<int>(std::floor(point.y() + 0.5)));
    };
    QPoint first = round(toDevice_.map(rect.topLeft()));
    QPoint last = round(toDevice_.map(rect.bottomRight()));
    return {first, QSize(last.x() - first.x(), last.y() - first.y())};
}

}  // namespace folioport::controls
