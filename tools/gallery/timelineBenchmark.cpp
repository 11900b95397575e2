/*
 * Measures how long a timeline takes to fill, drag, trim, scroll and zoom, and how much memory it
 * needs. Each kind is measured twice, once with little more than the clips in view and once with
 * all of them, so that a cost which grows with unseen clips shows up. BenchTimeline wraps a real
 * window: it must be filled before its steps are measured, and every step includes its painting.
 * Failures are gathered in areAllMet, which is the final answer.
 */
#include <QApplication>
#include <QTest>
#include <cstdio>

#include "app/mediacontrols/timeline/clips/selection/TDorvSelection3.h"
#include "app/mediacontrols/timeline/lines/line/TDorvLine3.h"
#include "app/mediacontrols/timeline/lines/timeline/TDorvTimeLine3.h"
#include "app/mediacontrols/timeline/ruler/TDorvScaleSlider3.h"
#include "tools/gallery/benchmark.h"
#include "tools/gallery/measuring.h"

namespace folioport::tools {
namespace {

using namespace mediacontrols;

constexpr QSize timelineSize(1600, 900);
constexpr double clipTime = 1000;
constexpr int clipsInView = 20;

/// How many clips there are.
struct TimelineKind {
    const char* name;
    int lines, clips;  // clips on each line
    int lineHeight;    // with which all lines can be in view
};

/// A part of the clips of a kind, each where it is among all.
struct ClipsPart {
    // lastClip is the one after the last.
    int lines, firstClip, lastClip;
};

class BenchTimeline {
public:
    BenchTimeline(const TimelineKind& kind, int lineHeight) : kind_(kind), ruler_(new TDorvScaleSlider3) {
        ruler_->SetMaxPos(kind.clips * clipTime);
        timeline_.SetScale(ruler_);
        timeline_.SetLineHeight(lineHeight);
        timeline_.SetSkinData(&skin_);
        timeline_.resize(timelineSize);
        timeline_.show();
        ruler_->ZoomFull();
        // Without a window on the screen there would be no painting to measure.
        areAllMet &= QTest::qWaitForWindowExposed(&timeline_);
    }

    // Clips keep their place among all, so a part looks in the middle just like the whole. Clip 5
    // runs from 5,000 to 5,800 and leaves a gap of 200 before the next.
    void fill(const ClipsPart& part) {
        timeline_.BeginUpdate();
        for (int number = 0; number < part.lines; ++number) {
            TDorvLine3* line = timeline_.AddLine();
            for (int clip = part.firstClip; clip < part.lastClip; ++clip) {
                TDorvSelection3* selection = line->AddSelection();
                selection->SetPos(clip * clipTime, (clip + 0.8) * clipTime);
                selection->AddEnvelope(etRamp, 0.2, 0.8);
            }
        }
        timeline_.EndUpdate();
    }
    void clear() {
        timeline_.Clear();
        paint();
    }
    // Handles the waiting events, among them the repaint that a change has asked for.
    void paint() { QApplication::processEvents(); }

    // Offset and width are counted in clips. With 100 clips the usual view runs from 40,000 to
    // 60,000.
    void showMiddle(double offset = 0, double clips = clipsInView) {
        const double middle = (kind_.clips / 2 + offset) * clipTime;
        ruler_->SetViewRange(middle - clips / 2 * clipTime, middle + clips / 2 * clipTime);
        paint();
    }
    void scrollThroughAll() {
        constexpr int steps = 500;
        for (int step = 0; step < steps; ++step) {
            timeline_.VScrollBar().SetPosition(timeline_.VScrollBar().Max() * step / steps);
            // Goes from the first clips almost to the last while the vertical bar moves down: with
            // 100 clips the offset runs from -40 to just under 40.
            showMiddle((kind_.clips - clipsInView) * (static_cast<double>(step) / steps - 0.5));
        }
        timeline_.VScrollBar().SetPosition(0);
        showMiddle();
    }

    struct Steps {
        double drag, trim, scroll, zoom;
    };
    /// Each with its paint.
    Steps measure() {
        // Switches between two offsets, 0.01 and 0.02 of a clip, so each run changes the view and
        // has something to paint. Zooming does the same with 20 and 19 clips.
        const double scroll = typical([&](int run) { showMiddle(0.01 * (run % 2 + 1)); });
        const double zoom = typical([&](int run) { showMiddle(0, clipsInView - run % 2); });
        showMiddle();
        const TDorvSelection3& clip = clipInMiddle();
        // Stands on its own line so that dragging is surely measured before trimming.
        const double drag = measureGesture(clip, false);
        return {drag, measureGesture(clip, true), scroll, zoom};
    }
    double measureAllInView() {
        return typical([&](int run) {
            ruler_->SetViewRange(run % 2, ruler_->MaxPos());
            paint();
        });
    }

private:
    const TDorvSelection3& clipInMiddle() {
        const TDorvLine3* line = timeline_.GetLines(0);
        int index = 0;
        while (line->GetSelection(index)->StartPos() < kind_.clips / 2 * clipTime) ++index;
        return *line->GetSelection(index);
    }

    /// Drags a clip, or its right edge.
    double measureGesture(const TDorvSelection3& clip, bool isTrim) {
        const QRect rect = clip.GetItemRect();
        // Above the envelope, which would be dragged otherwise.
        const QPoint point(rect.x() + (isTrim ? rect.width() - 2 : rect.width() / 2), rect.y() + 5);
        // Dragging and trimming both move the clip's end, so one comparison tells whether either
        // has worked.
        const double oldEnd = clip.EndPos();
        QWindow* window = timeline_.windowHandle();
        QTest::mouseMove(window, point);
        QTest::mousePress(window, Qt::LeftButton, {}, point);
        // The pointer goes to and fro between 6 and 9 pixels from the start, so no run repeats the
        // place before it.
        const double time = typical([&](int run) {
            QTest::mouseMove(window, point + QPoint(6 + run % 2 * 3, 0));
            paint();
        });
        QTest::mouseRelease(window, Qt::LeftButton, {}, point + QPoint(6, 0));
        if (clip.EndPos() == oldEnd) {
            std::printf("%s: a gesture has changed nothing\n", kind_.name);
            areAllMet = false;
        }
        return time;
    }

    // Only a reference, so the kind must outlive the timeline.
    const TimelineKind& kind_;
    // Declared before the timeline, which points at it, and so destroyed after it.
    controls::Skin skin_;
    TDorvTimeLine3 timeline_;
    TDorvScaleSlider3* ruler_;
};

void measureKind(const TimelineKind& kind) {
    const auto name = [&](const char* what) { return QStringLiteral("%1, %2").arg(kind.name, what); };
    constexpr int usualHeight = 60;
    BenchTimeline small(kind, usualHeight);
    // The clips in view and one more on each side. For 100 lines of 100 clips that is 15 lines, as
    // 900 / 60 fit, with clips 39 to 60.
    small.fill({std::min(kind.lines, timelineSize.height() / usualHeight), (kind.clips - clipsInView) / 2 - 1,
                (kind.clips + clipsInView) / 2 + 1});
    small.showMiddle();
    const BenchTimeline::Steps few = small.measure();

    BenchTimeline timeline(kind, usualHeight);
    timeline.showMiddle();
    const double empty = usedMemory();
    // Memory is read before anything is painted, so only the clips themselves count.
    timeline.fill({kind.lines, 0, kind.clips});
    report(name("filling, without pictures"), (usedMemory() - empty) / 1e6, "MB", 20, {});
    timeline.paint();
    // The fastest of four runs counts, as it is the least disturbed by other work. Clearing stays
    // outside the measured time.
    double timeToFill = 1e9;
    for (int run = 0; run < 4; ++run) {
        timeline.clear();
        timeToFill = std::min(timeToFill, milliseconds([&] {
                                  timeline.fill({kind.lines, 0, kind.clips});
                                  timeline.paint();
                              }));
    }
    report(name("filling"), timeToFill, "ms", 100, {});
    const BenchTimeline::Steps all = timeline.measure();
    // Reports each time twice, against a fixed 8 ms and against double the time of the small
    // timeline.
    const auto step = [&](const char* what, double time, double timeOfFew) {
        report(name(what), time, "ms", 8, {});
        report(name(what), time, "ms", 2 * timeOfFew, "twice as with those in view");
    };
    step("a step of dragging", all.drag, few.drag);
    step("a step of trimming", all.trim, few.trim);
    step("a step of scrolling", all.scroll, few.scroll);
    step("a step of zooming", all.zoom, few.zoom);
    const double before = usedMemory();
    timeline.scrollThroughAll();
    report(name("added by scrolling through all"), (usedMemory() - before) / 1e6, "MB", 1, {});

    // Here the kind's own line height is used: 100 lines of 8 make 800, which fits into the 900 of
    // the window.
    BenchTimeline whole(kind, kind.lineHeight);
    whole.fill({kind.lines, 0, kind.clips});
    report(name("a step with all in view"), whole.measureAllInView(), "ms", 16, {});
}

}  // namespace

bool measureTimelines() {
    for (const TimelineKind& kind :
         {TimelineKind{"100 lines of 100 clips", 100, 100, 8}, TimelineKind{"a line of 10,000 clips", 1, 10'000, 60}})
        measureKind(kind);
    // Nothing here sets it back to true, so a failure noted before this call also makes the answer
    // false.
    return areAllMet;
}

}  // namespace folioport::tools
