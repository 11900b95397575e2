/*
 * Gives the timeline tests a ruler, a timeline and a mouse that are already joined, with helpers
 * that turn items and positions into points of the window.
 */
#pragma once

#include <QApplication>
#include <string>
#include <vector>

#include <gtest/gtest.h>

#include "app/mediacontrols/timeline/clips/envelope/TDorvEnvelope3.h"
#include "app/mediacontrols/timeline/clips/selection/TDorvSelection3.h"
#include "app/mediacontrols/timeline/lines/line/TDorvLine3.h"
#include "app/mediacontrols/timeline/lines/line/TDorvLineGroup3.h"
#include "app/mediacontrols/timeline/lines/timeline/TDorvTimeLine3.h"
#include "app/mediacontrols/timeline/ruler/TDorvScaleSlider3.h"
#include "tests/app/mediacontrols/Mouse.h"

namespace folioport::mediacontrols {

using Times = std::pair<double, double>;

/// A timeline over 0 to 900, one pixel for each unit.
class TimelineWindow {
public:
    // The width of 981 is the head of 81 and 900 pixels for the 900 units. The ruler is attached
    // first, since a timeline without one adds no lines.
    explicit TimelineWindow(int height = 500) {
        scale.SetMaxPos(900);
        timeline.SetScale(&scale);
        timeline.resize(981, height);
        mouse = std::make_unique<Mouse>(timeline);
    }

    TDorvSelection3* addSelection(TDorvLine3* line, double start, double end) {
        TDorvSelection3* selection = line->AddSelection();
        selection->SetPos(start, end);
        return selection;
    }
    static Times times(const TDorvSelection3* selection) { return {selection->StartPos(), selection->EndPos()}; }

    /// The window's point in the track of a line.
    QPoint at(const TDorvBaseLine3* item, int x, int y = 30) const {
        return timeline.Container().pos() + QPoint(x + timeline.HeadWidth(), item->DrawRect().y() + y);
    }
    // at() adds the width of the head again, so the point is 10 pixels from the left edge.
    QPoint inHead(const TDorvBaseLine3* item, int y = 10) const { return at(item, 10 - timeline.HeadWidth(), y); }
    int top(const TDorvBaseLine3* item) const { return item->DrawRect().y(); }

    QImage picture() { return timeline.grab().toImage(); }

    // Members die in reverse order. The timeline must go before the ruler, because it holds the
    // ruler as a child widget and gives it back in its destructor.
    TDorvScaleSlider3 scale;
    TDorvTimeLine3 timeline;
    std::unique_ptr<Mouse> mouse;
};

}  // namespace folioport::mediacontrols
