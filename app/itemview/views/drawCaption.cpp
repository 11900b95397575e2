/*
 * Takes the margin off the area, measures the text in what is left and then decides on alignment
 * and shortening.
 */
#include "app/itemview/views/drawCaption.h"

#include <QPainter>

#include "app/util/strings.h"

namespace folioport::itemview {

void drawCaption(QPainter& painter, const QRect& area, const QString& text, TAlignment alignment, int margin) {
    if (area.isEmpty() || text.isEmpty()) return;
    // A margin at one side would move the centre, 10 pixels by 5.
    if (alignment == TAlignment::taCenter) margin = 0;
    const QRect room =
        alignment == TAlignment::taRightJustify ? area.adjusted(0, 0, -margin, 0) : area.adjusted(margin, 0, 0, 0);
    const QFontMetrics metrics = painter.fontMetrics();
    const bool cut = metrics.horizontalAdvance(text) > room.width();
    // AlignAbsolute keeps left at the left in right-to-left layouts too.
    int flags = Qt::TextSingleLine | Qt::AlignVCenter | Qt::AlignAbsolute;
    if (cut || alignment == TAlignment::taLeftJustify)
        flags |= Qt::AlignLeft;
    else
        flags |= alignment == TAlignment::taCenter ? Qt::AlignHCenter : Qt::AlignRight;
    painter.drawText(room, flags, cut ? DorvUTILS::ClipString(text, metrics, room.width()) : text);
}

}  // namespace folioport::itemview
