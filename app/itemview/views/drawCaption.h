#pragma once

#include "app/itemview/views/TAlignment.h"

class QPainter;
class QRect;
class QString;

namespace folioport::itemview {

/// Draws one line of plain text in the painter's font and pen, centred on the height of `area`, and never outside it.
/// `margin` is the distance from the edge that the text is aligned to. A text that is too wide is cut, ends in "..."
/// and begins at the left.
void drawCaption(QPainter& painter, const QRect& area, const QString& text, TAlignment alignment, int margin = 0);

}  // namespace folioport::itemview
