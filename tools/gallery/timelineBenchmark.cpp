#include <QApplication>
#include <QTest>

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
        areAllMet &= QTest::qWaitForWindowExposed(&timeline_);
    }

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
        paint();
    }

    void showMiddle(double offset = 0, double clips = clipsInView) {
        const double middle = (kind_.clips / 2 + offset) * clipTime;
        ruler_->SetViewRange(middle - clips / 2 * clipTime, middle + clips / 2 * clipTime);
        paint();
    }
    void scrollThroughAll() {
        constexpr int steps = 500;
        for (int step = 0; step < steps; ++step) {
            timeline_.VScrollBar().SetPosition(timeline_.VScrollBar().Max() * step / steps);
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
        const TDorvSelection3* clip = clipInMiddle();
        const QRect rect = clip->GetItemRect();
        const double scroll = typical([&](int run) { showMiddle(0.01 * (run % 2 + 1)); });
        const double zoom = typical([&](int run) { showMiddle(0, clipsInView - run % 2); });
        showMiddle();
        return {measureGesture(rect.center()), measureGesture({rect.x() + rect.width() - 2, rect.center().y()}), scroll,
                zoom};
    }
    double measureAllInView() {
        return typical([&](int run) {
            ruler_->SetViewRange(run % 2, ruler_->MaxPos());
            paint();
        });
    }

private:
    void paint() { QApplication::processEvents(); }

    const TDorvSelection3* clipInMiddle() {
        TDorvLine3* line = timeline_.GetLines(0);
        for (int index = 0; index < line->GetSelectionCount(); ++index)
            if (line->GetSelection(index)->StartPos() == kind_.clips / 2 * clipTime) return line->GetSelection(index);
        return line->GetSelection(0);
    }

    double measureGesture(QPoint point) {
        QWindow* window = timeline_.windowHandle();
        QTest::mouseMove(window, point);
        QTest::mousePress(window, Qt::LeftButton, {}, point);
        const double time = typical([&](int run) {
            QTest::mouseMove(window, point + QPoint(6 + run % 2 * 3, 0));
            paint();
        });
        QTest::mouseRelease(window, Qt::LeftButton, {}, point);
        return time;
    }

    const TimelineKind& kind_;
    controls::Skin skin_;
    TDorvTimeLine3 timeline_;
    TDorvScaleSlider3* ruler_;
};

void measureKind(const TimelineKind& kind) {
    const auto name = [&](const char* what) { return QStringLiteral("%1, %2").arg(kind.name, what); };
    constexpr int usualHeight = 60;
    BenchTimeline small(kind, usualHeight);
    small.fill({std::min(kind.lines, timelineSize.height() / usualHeight), (kind.clips - clipsInView) / 2 - 1,
                (kind.clips + clipsInView) / 2 + 1});
    small.showMiddle();
    const BenchTimeline::Steps few = small.measure();

    BenchTimeline timeline(kind, usualHeight);
    double before = usedMemory();
    report(name("filling"), milliseconds([&] { timeline.fill({kind.lines, 0, kind.clips}); }), "ms", 100, {});
    report(name("filling"), (usedMemory() - before) / 1e6, "MB", 20, {});
    timeline.showMiddle();
    const BenchTimeline::Steps all = timeline.measure();
    const auto step = [&](const char* what, double time, double timeOfFew) {
        report(name(what), time, "ms", 8, {});
        report(name(what), time, "ms", 2 * timeOfFew, "twice as with those in view");
    };
    step("a step of dragging", all.drag, few.drag);
    step("a step of trimming", all.trim, few.trim);
    step("a step of scrolling", all.scroll, few.scroll);
    step("a step of zooming", all.zoom, few.zoom);
    before = usedMemory();
    timeline.scrollThroughAll();
    report(name("added by scrolling through all"), (usedMemory() - before) / 1e6, "MB", 1, {});

    BenchTimeline whole(kind, kind.lineHeight);
    whole.fill({kind.lines, 0, kind.clips});
    report(name("a step with all in view"), whole.measureAllInView(), "ms", 16, {});
}

}  // namespace

bool measureTimelines() {
    for (const TimelineKind& kind :
         {TimelineKind{"100 lines of 100 clips", 100, 100, 8}, TimelineKind{"a line of 10,000 clips", 1, 10'000, 60}})
        measureKind(kind);
    return areAllMet;
}

}  // namespace folioport::tools
