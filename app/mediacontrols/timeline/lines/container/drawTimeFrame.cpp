#include "app/mediacontrols/timeline/lines/container/drawTimeFrame.h"

#include <algorithm>

#include "app/mediacontrols/timeline/items/callHandler.h"
#include "app/mediacontrols/timeline/lines/line/TDorvLine3.h"

namespace folioport::mediacontrols {

void drawTimeFrame(QPainter& painter, const TDorvLine3& line, double start, double end,
                   const TimelineEvents::Event<QPainter&, const QRect&, bool&>& onDraw) {
    const TDorvTimeLineParam3& param = *line.Param;
    const QRect rect = line.DrawRect();
    const int top = rect.y() + line.TopSelectionOffset();
    const int bottom = rect.y() + rect.height() - line.BottomSelectionOffset();
    const int left = param.Parent->posToPixel(start) + param.HeadWidth;
    const int right = param.Parent->posToPixel(end) + param.HeadWidth;

    KeepDeleted keepDeleted;
    bool isDefault = true;
    callHandler(onDraw, param.Sender, painter, QRect(left, top, right - left, bottom - top), isDefault);
    if (!isDefault || right <= param.HeadWidth) return;
    util::Draw3DFrame(painter, param.Parent->moveRectColor(), true, std::max(left, param.HeadWidth), top, right,
                      bottom);
}

}  // namespace folioport::mediacontrols
