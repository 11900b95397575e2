/*
 * Connects the ruler and the lines through the timeline, so that neither needs to know the other.
 * The timeline owns this object and hands it to both as their parent for questions. Calls about
 * guides, updates and playback end at the container, those about settings at the timeline.
 */
#pragma once

#include "app/mediacontrols/timeline/ruler/ScaleQueries.h"

namespace folioport::mediacontrols {

class TDorvLineContainer3;
class TDorvTimeLine3;

/// Answers for a timeline: for its ruler, its lines, and itself.
class TimelineQueries : public ScaleQueries {
public:
    explicit TimelineQueries(TDorvTimeLine3& timeline) : timeline_(timeline) {}

    int areaMarkerCount() const override;
    int areaMarkerPos(int index) const override;
    void headChanged() override;
    void beginLinesUpdate() override;
    void endLinesUpdate() override;
    void beginPlayback() override;
    void showPlayback() override;
    void endPlayback() override;
    void cursorLookChanged() override;
    double snap(double position) override;

    int alignInterval() const override;
    bool fullCursor() const override;
    bool fullSelBound() const override;
    const TDorvTimelineSkinData* timelineSkin() const override;

private:
    TDorvLineContainer3& lines() const;

    // Outlives this object, which is a member of it.
    TDorvTimeLine3& timeline_;
};

}  // namespace folioport::mediacontrols
