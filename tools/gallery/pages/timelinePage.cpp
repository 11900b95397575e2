/*
 * Shows a one-minute film on a timeline with its ruler, and lets overlapping, snapping and playing
 * be switched. Positions are in milliseconds throughout, while the helpers that build the film
 * take seconds. setItemCount clears everything and builds either the film or a large grid of
 * clips, and the scenes call rest first to get the film back before they play mouse gestures on
 * it. The pointers to the first two titles are good only until the next clearing.
 */
#include <QApplication>
#include <QCheckBox>
#include <QComboBox>
#include <QHBoxLayout>
#include <QLabel>
#include <QTest>
#include <QTimer>
#include <QVBoxLayout>
#include <cmath>

#include "app/mediacontrols/timeline/clips/selection/TDorvSelection3.h"
#include "app/mediacontrols/timeline/lines/line/TDorvLine3.h"
#include "app/mediacontrols/timeline/lines/line/TDorvLineGroup3.h"
#include "app/mediacontrols/timeline/lines/timeline/TDorvTimeLine3.h"
#include "app/mediacontrols/timeline/ruler/TDorvScaleSlider3.h"
#include "tools/gallery/GalleryPage.h"

namespace folioport::tools {
namespace {

using namespace mediacontrols;

// Positions count milliseconds, so the film is 60,000 long.
constexpr double second = 1000, length = 60 * second;

/// A short film on its tracks, with switches for how it is worked.
class TimelinePage : public GalleryPage {
public:
    TimelinePage();

    void setSkin(controls::Skin* skin) override;
    void setItemCount(int count) override;
    std::vector<Scene> scenes() override;

private:
    void makeFilm();
    void makeManyClips();
    TDorvLineGroup3* addGroup(const QString& name);
    TDorvLine3* addLine(TDorvLineGroup3* group, const QString& name);
    TDorvSelection3* addClip(TDorvLine3* line, const QString& name, double start, double end);
    void play(bool isPlaying);

    // What the mouse does in a scene.
    QPoint pointOf(const TDorvSelection3* clip, double share) const;
    void press(QPoint point);
    void move(QPoint point);
    void rest();

    TDorvTimeLine3* timeline_;
    TDorvScaleSlider3* ruler_;
    QComboBox* overlap_;
    QCheckBox *snaps_, *plays_;
    QTimer playback_;
    // The clips belong to the timeline and go with its Clear. makeFilm sets both pointers anew and
    // makeManyClips makes them null, so neither is left pointing at a cleared clip.
    TDorvSelection3 *first_ = nullptr, *second_ = nullptr;  // of the film's first line
};

TimelinePage::TimelinePage()
    : timeline_(new TDorvTimeLine3),
      ruler_(new TDorvScaleSlider3),
      overlap_(new QComboBox),
      snaps_(new QCheckBox("&Snap")),
      plays_(new QCheckBox("&Play")) {
    // The index is cast to TDorvTLSuperposition, and the scenes set it from that type's values, so
    // the entries must stay in the order of the enumeration.
    overlap_->addItems({"Refuse overlaps", "Place between", "Place on top", "Push aside"});
    auto* bar = new QHBoxLayout;
    bar->setSpacing(16);
    bar->addWidget(overlap_);
    bar->addWidget(snaps_);
    bar->addWidget(plays_);
    bar->addStretch();
    auto* layout = new QVBoxLayout(this);
    layout->setContentsMargins(0, 0, 0, 0);
    layout->addLayout(bar);
    layout->addWidget(timeline_, 1);
    setFocusProxy(&timeline_->Container());

    // The length has to be known before ZoomFull can show all of it.
    ruler_->SetMaxPos(length);
    ruler_->ZoomFull();
    timeline_->SetScale(ruler_);
    timeline_->SetHeadWidth(110);
    timeline_->SetHeadStyle(lhtAll);
    timeline_->SetLineHeight(56);
    timeline_->SetGroupHeight(24);
    timeline_->SetTLTextAlign(util::alsLeftTop);
    timeline_->SetButtonHint({"Zoom in", "Zoom out", "Show all"});

    connect(overlap_, &QComboBox::currentIndexChanged, this,
            [this](int index) { timeline_->SetSuperposition(static_cast<TDorvTLSuperposition>(index)); });
    connect(snaps_, &QCheckBox::toggled, this, [this](bool on) {
        timeline_->AlignInterval = on ? 8 : 0;
        timeline_->SetAlignToCursor(on);
    });
    connect(plays_, &QCheckBox::toggled, this, [this](bool on) { play(on); });
    playback_.setInterval(40);
    connect(&playback_, &QTimer::timeout, this, [this] {
        // Each tick moves the cursor by the interval of 40 ms and not by the time that really
        // passed, so a late tick slows the film down instead of making it jump.
        const double next = timeline_->GetMoveCursorPos() + playback_.interval();
        if (next > length)
            plays_->setChecked(false);
        else
            timeline_->DrawMoveCursor(next);
    });
}

// Playing starts at the ruler's selected position and leaves that position where it stopped, so
// the next start goes on from there.
void TimelinePage::play(bool isPlaying) {
    if (isPlaying) {
        timeline_->BeginMoveCursor();
        timeline_->DrawMoveCursor(ruler_->SelectPos());
        playback_.start();
    } else {
        playback_.stop();
        // Read before EndMoveCursor, while the moving cursor is still in use, and rounded down to
        // a whole millisecond.
        ruler_->SetSelectPos(std::floor(timeline_->GetMoveCursorPos()));
        timeline_->EndMoveCursor();
    }
}

void TimelinePage::setSkin(controls::Skin* skin) {
    timeline_->SetSkinData(skin);
    ruler_->SetSkinData(skin);
}

// Any count up to 100 gives the film and any larger one the same 10,000 clips; the count itself is
// not followed.
void TimelinePage::setItemCount(int count) {
    timeline_->BeginUpdate();
    timeline_->Clear();
    // makeFilm adds its three markers on each call, so the old ones have to go first.
    ruler_->Markers().Clear();
    if (count > 100)
        makeManyClips();
    else
        makeFilm();
    timeline_->EndUpdate();
    QApplication::processEvents();  // a scroll bar may come or go
}

TDorvLineGroup3* TimelinePage::addGroup(const QString& name) {
    TDorvLineGroup3* group = timeline_->AddGroup();
    group->SetCaption(name);
    group->SetTLTextAlign(util::alsLeftCenter);
    return group;
}

// Adds a line with a check box that switches it on and off. A null group gives a line outside the
// groups.
TDorvLine3* TimelinePage::addLine(TDorvLineGroup3* group, const QString& name) {
    TDorvLine3* line = timeline_->AddLine(group);
    auto* isOn = new QCheckBox(name);
    isOn->setChecked(true);
    // Keeps a click on the box from taking the keyboard away from the lines.
    isOn->setFocusPolicy(Qt::NoFocus);
    isOn->adjustSize();
    connect(isOn, &QCheckBox::toggled, this, [line, isOn](bool on) {
        line->SetEnabled(on);
        isOn->setEnabled(true);  // else nobody could switch the line on again
    });
    line->SetControlPos(line->AddControl(isOn), 8, 16, -1, -1);
    return line;
}

// Takes seconds: 2 and 11 become 2,000 and 11,000.
TDorvSelection3* TimelinePage::addClip(TDorvLine3* line, const QString& name, double start, double end) {
    TDorvSelection3* clip = line->AddSelection();
    clip->SetPos(start * second, end * second);
    clip->SetCaption(name);
    return clip;
}

// On each line the clips may touch but do not overlap. Camera is free from 29 to 42 seconds, where
// Drone has its clip, and the drag scene drops a title into that gap.
void TimelinePage::makeFilm() {
    TDorvLine3* titles = addLine(nullptr, "Titles");
    first_ = addClip(titles, "A day at sea", 2, 11);
    first_->SetFadeIn(1.5 * second);
    first_->SetFadeOut(2 * second);
    second_ = addClip(titles, "Part two", 24, 32);
    addClip(titles, "The end", 50, 58)->SetFadeIn(3 * second);
    // Titles is the only line so far, and it is the one to be fixed.
    timeline_->SetFixedLines(1);

    TDorvLineGroup3* pictures = addGroup("Pictures");
    TDorvLine3* camera = addLine(pictures, "Camera");
    addClip(camera, "Harbour", 0, 14);
    addClip(camera, "Waves", 14, 29)->AddEnvelope(etRamp, 0.2, 0.9);
    addClip(camera, "Lighthouse", 42, 60);

    addClip(addLine(pictures, "Drone"), "Coast", 29, 42);

    TDorvLineGroup3* notes = addGroup("Notes");
    addClip(addLine(notes, "Ideas"), "Cut here", 20, 40);
    notes->ExpandCollapse(false);

    TDorvLine3* sound = addLine(nullptr, "Sound");
    addClip(sound, "Wind", 0, 18)->AddEnvelope(etConstant, 0.6, 0.6);
    TDorvEnvelope3* voice = addClip(sound, "Voice", 20, 46)->AddEnvelope(etPolyline, 0, 0);
    // The first pair names the type, so the bare braces after it become pairs of an int and a
    // double too.
    for (const auto& [time, value] : {std::pair{5, 0.6}, {9, 0.5}, {12, 0.2}, {17, 0.8}})
        voice->AddPoint(time * second, value);
    TDorvEnvelope3* music = addClip(addLine(nullptr, "Music"), "Waltz", 10, 55)->AddEnvelope(etSmoothed, 0.1, 0);
    for (const auto& [time, value] : {std::pair{14, 0.9}, {24, 0.3}, {36, 0.9}}) music->AddPoint(time * second, value);

    TDorvMarkers3& markers = ruler_->Markers();
    markers.ShowHints = true;
    markers.AddMarker(13 * second)->Hint = "The storm begins";
    markers.AddMarker(30 * second)->SetFullDraw(true);
    markers.AddMarker(47 * second)->Fixed = true;
    markers.SetActivedMarker(0);
    ruler_->SetSmallAreaSize(20 * second);
    ruler_->SetBigAreaSize(57 * second);
    ruler_->SetCriticalPos(52 * second);
    ruler_->SetSelectPos(17 * second);
}

void TimelinePage::makeManyClips() {
    constexpr int lines = 100, clips = 100;
    first_ = second_ = nullptr;
    timeline_->SetFixedLines(0);
    for (int number = 0; number < lines; ++number) {
        TDorvLine3* line = timeline_->AddLine();
        for (int clip = 0; clip < clips; ++clip) {
            // In seconds. The clips start 0.6 apart and last 0.5, so clip 1 runs from 0.6 to 1.1,
            // and the last ends at 59.9, inside the film. As length is a double, nothing is cut
            // off in the division.
            const double start = clip * length / second / clips;
            addClip(line, QString::number(clip + 1), start, start + 0.5)->AddEnvelope(etRamp, 0.2, 0.8);
        }
    }
}

// Gives a point at half the clip's height, in the timeline's coordinates. A share of 1 is just
// past the last pixel, so pressing on the right edge needs a step back.
QPoint TimelinePage::pointOf(const TDorvSelection3* clip, double share) const {
    const QRect rect = clip->GetItemRect();
    return {rect.x() + static_cast<int>(rect.width() * share), rect.y() + rect.height() / 2};
}

// Moves there first, so the lines have seen the pointer at this place before the button goes down.
void TimelinePage::press(QPoint point) {
    move(point);
    TDorvLineContainer3& lines = timeline_->Container();
    QTest::mousePress(&lines, Qt::LeftButton, {}, lines.mapFrom(timeline_, point));
}

void TimelinePage::move(QPoint point) {
    TDorvLineContainer3& lines = timeline_->Container();
    QTest::mouseMove(&lines, lines.mapFrom(timeline_, point));
}

// Brings back the film after any scene but "plain", since the skin is not restored. The button is
// released first, because "drag" and "trim" leave it down and the clips they hold are about to be
// cleared.
void TimelinePage::rest() {
    TDorvLineContainer3& lines = timeline_->Container();
    QTest::mouseRelease(&lines, Qt::LeftButton, {}, {1, 1});
    timeline_->setEnabled(true);
    overlap_->setCurrentIndex(spNone);
    ruler_->ZoomFull();
    // The largest count that still gives the film.
    setItemCount(100);
}

std::vector<GalleryPage::Scene> TimelinePage::scenes() {
    return {
        {"rest", [this] { rest(); }},
        {"drag",
         [this] {
             rest();
             press(pointOf(first_, 0.5));
             // Takes the title from 2 to 11 seconds on to 31 to 40, inside Camera's gap. The 80
             // downwards are one line of 56 and one group head of 24, which leads from the middle
             // of Titles to the middle of Camera.
             const int gap = ruler_->dPosTodPixel(29 * second);
             move(pointOf(first_, 0.6));
             move(pointOf(first_, 0.5) + QPoint(gap, 80));
         }},
        {"trim",
         [this] {
             rest();
             // Two pixels inside the right edge, so the press still hits the clip.
             press(pointOf(second_, 1) - QPoint(2, 0));
             move(pointOf(second_, 1) + QPoint(20, 0));
             move(pointOf(second_, 1) + QPoint(60, 0));
         }},
        {"overlap",
         [this] {
             rest();
             // Set before the move, which it is meant to govern. The second title then starts at 7
             // seconds and covers the last 4 of the first, which ends at 11.
             overlap_->setCurrentIndex(spInsertIn);
             second_->Move(first_->StartPos() + 5 * second);
             second_->SetSelected(true);
         }},
        {"near",
         [this] {
             rest();
             ruler_->SetViewRange(9 * second, 10 * second);
         }},
        {"far",
         [this] {
             rest();
             setItemCount(10'000);
         }},
        {"disabled",
         [this] {
             rest();
             timeline_->setEnabled(false);
         }},
        {"plain",
         [this] {
             rest();
             setSkin(nullptr);
         }},
    };
}

}  // namespace

std::unique_ptr<GalleryPage> makeTimelinePage() { return std::make_unique<TimelinePage>(); }

}  // namespace folioport::tools
