#pragma once

class QPainter;
class QRect;

namespace folioport::controls {
class Skin;
}

namespace folioport::itemview {

/// What stands where there is no view, or no background for it in the skin. The skin may be null.
void drawEmptySurface(QPainter& painter, const QRect& rect, const controls::Skin* skin);

}  // namespace folioport::itemview
