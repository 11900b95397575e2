/*
 * Draws the frame that marks a span of time on a line, after offering it to a handler that can
 * draw it instead.
 */
#include "app/mediacontrols/timeline/lines/container/drawTimeFrame.h"

#include <algorithm>

#include "app/controls/drawSurface.h"
#include "app/mediacontrols/timeline/items/callHandler.h"
#include "app/mediacontrols/timeline/lines/line/TDorvLine3.h"

namespace folioport::mediacontrols {

void drawTimeFrame(QPainter& painter, const TDorvLine3& line, double start, double end,
                   const TimelineEvents::Event<QPainter&, const QRect&, bool&>& onDraw) {
    const TDorvTimeLineParam3& param = *line.Param;
    const QRect rect = line.DrawRect();
    const int top = rect.y() + line.TopSelectionOffset();
    const int bottom = rect.y() + rect.height() - line.BottomSelectionOffset();
    int left = param.Parent->posToPixel(start) + param.HeadWidth;
    const int right = param.Parent->posToPixel(end) + param.HeadWidth;

    painter.save();
    painter.setClipRect(0, line.fixedHeight(), rect.width(), param.Owner->height());
    bool isDefault = true;
    callHandler(onDraw, param.Sender, painter, QRect(left, top, right - left, bottom - top), isDefault);
    // The handler got the uncut rectangle; only the default frame stops at the line heads. With a
    // HeadWidth of 100, a frame from 60 to 180 is drawn from 100 to 180, and one that ends at 100
    // isn't drawn.
    left = std::max(left, param.HeadWidth);
    if (isDefault && right > left)
        controls::drawSurface(painter, {left, top, right - left, bottom - top}, 0, {}, param.Parent->moveRectColor());
    painter.restore();
}

}  // namespace folioport::mediacontrols
