#pragma once

#include <QPainter>

#include "app/mediacontrols/timeline/items/TimelineEvents.h"

namespace folioport::mediacontrols {

/// The frame of a place on a line, unless a handler draws it.
void drawTimeFrame(QPainter& painter, const TDorvLine3& line, double start, double end,
                   const TimelineEvents::Event<QPainter&, const QRect&, bool&>& onDraw);

}  // namespace folioport::mediacontrols
