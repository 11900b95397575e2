/*
 * Draws an arrow in any of four directions by turning one polyline that points down, and leaves
 * the painter's state as it was.
 */
#include "app/controls/drawChevron.h"

namespace folioport::controls {

void drawChevron(QPainter& painter, const QPointF& centre, Qt::ArrowType direction, const QColor& color) {
    static const QPolygonF down({{-3.5, -1.75}, {0, 1.75}, {3.5, -1.75}});
    painter.save();
    painter.setRenderHint(QPainter::Antialiasing);
    painter.setPen(QPen(color, 1.5, Qt::SolidLine, Qt::RoundCap, Qt::RoundJoin));
    painter.translate(centre);
    // Positive angles turn clockwise on screen, so 90 takes the tip from below to the left.
    painter.rotate(direction == Qt::DownArrow   ? 0
                   : direction == Qt::LeftArrow ? 90
                   : direction == Qt::UpArrow   ? 180
                                                : 270);
    painter.drawPolyline(down);
    painter.restore();
}

}  // namespace folioport::controls
