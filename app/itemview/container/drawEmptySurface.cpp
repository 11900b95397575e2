/*
 * Draws a surface in the skin's own colours or, when the skin is null, in fixed grey and black, so
 * no caller needs a skin.
 */
#include "app/itemview/container/drawEmptySurface.h"

#include "app/controls/Skin.h"
#include "app/controls/drawSurface.h"

namespace folioport::itemview {

void drawEmptySurface(QPainter& painter, const QRect& rect, const controls::Skin* skin) {
    if (skin)
        controls::drawSurface(painter, rect, 0, skin->colors().surface);
    else
        controls::drawSurface(painter, rect, 0, QColor(127, 127, 127), Qt::black);
}

}  // namespace folioport::itemview
