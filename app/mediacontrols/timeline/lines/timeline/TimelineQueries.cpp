/*
 * Answers the ruler's and the lines' questions from the timeline's current state and passes the
 * ruler's notices on to the container. Nothing is cached here, so a changed setting shows in the
 * next answer. The container has to exist before the queries are used.
 */
#include "app/mediacontrols/timeline/lines/timeline/TimelineQueries.h"

#include "app/mediacontrols/timeline/lines/container/gestures/ContainerGesture.h"
#include "app/mediacontrols/timeline/lines/timeline/TDorvTimeLine3.h"
#include "app/mediacontrols/timeline/ruler/TDorvScaleSlider3.h"
#include "app/mediacontrols/timeline/skin/TDorvTimelineSkinData.h"

namespace folioport::mediacontrols {

TDorvLineContainer3& TimelineQueries::lines() const { return timeline_.Container(); }

int TimelineQueries::areaMarkerCount() const { return lines().Guides().Count(); }

int TimelineQueries::areaMarkerPos(int index) const {
    const TDorvMarker3* guide = lines().Guides().GetMarker(index);
    // Guides count just while a gesture is under way; -1 makes the ruler's painter skip them. The
    // guide's value serves directly as a pixel there.
    const bool isShown = guide && lines().gesture().state() != ContainerGesture::idle;
    return isShown ? static_cast<int>(guide->Value()) : -1;
}

void TimelineQueries::headChanged() { timeline_.IsHeadChange(); }

void TimelineQueries::beginLinesUpdate() { lines().BeginUpdate(); }

void TimelineQueries::endLinesUpdate() { lines().EndUpdate(); }

void TimelineQueries::beginPlayback() { lines().BeginMoveCursor(); }

void TimelineQueries::showPlayback() {
    // The lines copy the ruler's playback position, so without a ruler there is nothing to show.
    if (scale()) lines().DrawMoveCursor(scale()->MoveCursorPos());
}

void TimelineQueries::endPlayback() { lines().EndMoveCursor(); }

void TimelineQueries::cursorLookChanged() { lines().update(); }

double TimelineQueries::snap(double position) {
    // The position doesn't snap to itself.
    const bool alignsToCursor = std::exchange(lines().Param().AlignToCursor, false);
    lines().FindAlign(nullptr, position, false, 0);
    lines().Param().AlignToCursor = alignsToCursor;
    // Returned as FindAlign() leaves it, after the setting has been restored.
    return position;
}

int TimelineQueries::alignInterval() const { return timeline_.AlignInterval; }

bool TimelineQueries::fullCursor() const { return timeline_.FullCursor(); }

bool TimelineQueries::fullSelBound() const { return timeline_.FullSelBound(); }

const TDorvTimelineSkinData* TimelineQueries::timelineSkin() const {
    return findEntry<TDorvTimelineSkinData>(lines().Param().SkinData, QStringLiteral("DorvTimeline"));
}

}  // namespace folioport::mediacontrols
