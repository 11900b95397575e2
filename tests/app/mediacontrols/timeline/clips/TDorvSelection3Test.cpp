/*
 * Tests one selection on a timeline: its times and fades, what lies under the pointer, its
 * envelopes and the picture it keeps of itself. In the starting view one pixel is one unit of
 * time, so positions of the mouse can be read as times. Changes by mouse and by BeginExternChange
 * run as a begin, steps and a finish, with handlers that may alter the times, refuse a grab or
 * even delete the selection. The last test compares the kept picture with a newly drawn one.
 */
#include <limits>

#include "app/controls/Skin.h"
#include "tests/app/mediacontrols/timeline/lines/TimelineWindow.h"

namespace folioport::mediacontrols {

namespace {

/// A selection from 200 to 800.
class Selection : public testing::Test, public TimelineWindow {
protected:
    Times range() const { return times(&selection); }
    Times fades() const { return {selection.FadeIn(), selection.FadeOut()}; }
    // Both numbers are pixels across the line. A fade of zero is grabbed within a few pixels
    // inside the edge, hence 204 and 796 in the tests.
    void drag(int from, int to) { mouse->drag({at(line, from), at(line, to)}); }

    using Hit = TDorvSelection3::Hit;
    TDorvLine3* line = timeline.AddLine();
    TDorvSelection3& selection = *addSelection(line, 200, 800);
};

}  // namespace

TEST_F(Selection, KeepsRoomForItsFades) {
    selection.SetFadeIn(2);
    selection.SetFadeOut(3);
    // The selection cannot become shorter than its fades, 2 + 3 = 5, so the start stops at 800 - 5
    // = 795.
    selection.SetStartPos(900);
    EXPECT_EQ(range(), Times(795, 800));
    selection.SetEndPos(0);
    EXPECT_EQ(range(), Times(795, 800));
    // With no length given, the end holds and the start gives way.
    selection.SetPos(100, 100);
    EXPECT_EQ(range(), Times(95, 100));
    selection.Move(7);
    EXPECT_EQ(range(), Times(7, 12));
    // These three are refused whole, not cut to fit: 2.5 + 3 exceeds the length of 5, a fade
    // cannot be negative and a time must be finite.
    selection.SetFadeIn(2.5);
    selection.SetFadeOut(-1);
    selection.SetEndPos(std::numeric_limits<double>::infinity());
    EXPECT_EQ(fades(), Times(2, 3));
    EXPECT_EQ(range(), Times(7, 12));
}

TEST_F(Selection, FollowsTheView) {
    EXPECT_EQ(selection.DrawRect(), QRect(200, 2, 600, 55));
    // Now 450 units fill 900 pixels, two for each unit: the start is at (200 - 450) * 2 = -500 and
    // the width is 600 * 2. DrawRect keeps the part outside the view, ViewRect cuts it off.
    scale.SetViewRange(450, 900);
    EXPECT_EQ(selection.DrawRect(), QRect(-500, 2, 1200, 55));
    EXPECT_EQ(selection.ViewRect(), QRect(0, 2, 700, 55));
    // A width of 1300 puts the right edge at pixel 800, which is 450 + 800 / 2 = 850 in time.
    selection.SetDrawRect({-500, 2, 1300, 55});
    EXPECT_EQ(range(), Times(200, 850));
    scale.SetViewRange(870, 900);
    EXPECT_FALSE(selection.IsVisible());
}

TEST_F(Selection, TheMouseDragsFades) {
    std::vector<int> changing;
    timeline.OnSelectionChanging = [&](QWidget*, TDorvTLSelChanging kind, auto&&...) { changing.push_back(kind); };
    std::vector<std::pair<int, Times>> changed;
    timeline.OnSelectionChange = [&](QWidget* sender, TDorvTLSelChanging kind, TDorvLine3*, TDorvSelection3* told,
                                     double start, double end, double fadeIn, double fadeOut) {
        EXPECT_EQ(sender, &timeline);
        EXPECT_EQ(told, &selection);
        EXPECT_EQ(Times(start, end), Times(200, 800));
        changed.push_back({kind, {fadeIn, fadeOut}});
    };
    drag(204, 300);
    // The fade ends where the pointer is, 300 - 200 = 100; the 4 pixels between the edge and the
    // press do not count.
    EXPECT_EQ(fades(), Times(100, 0));
    EXPECT_EQ(changing, (std::vector<int>{selBegin, selFadeIn, selFadeIn, selFinish}));
    // The pointer asks for 800 - 100 = 700, but the fade in takes 100 of the 600, so 500 remain.
    drag(796, 100);
    EXPECT_EQ(fades(), Times(100, 500)) << "they meet";
    // The handle is at 300 now. Left of the start the fade becomes 0 and not negative.
    drag(303, 150);
    EXPECT_EQ(fades(), Times(0, 500));
    EXPECT_EQ(changed, (std::vector<std::pair<int, Times>>{
                           {selFadeIn, {100, 0}}, {selFadeOut, {100, 500}}, {selFadeIn, {0, 500}}}));
}

TEST_F(Selection, HandlersMayChangeTheTimes) {
    timeline.OnSelectionChanging = [&](QWidget*, TDorvTLSelChanging kind, TDorvLine3*, TDorvSelection3*, double& start,
                                       double&, double& fadeIn, double&) {
        if (kind != selFadeIn) return;
        // The times come by reference, and what the handler writes is used in place of what the
        // mouse asked for.
        start = 100;
        fadeIn = std::min(fadeIn, 50.0);
    };
    drag(204, 300);
    EXPECT_EQ(range(), Times(100, 800));
    EXPECT_EQ(fades(), Times(50, 0));
}

TEST_F(Selection, ATrimIsReportedAtItsEnd) {
    std::vector<int> kinds;
    const auto note = [&](QWidget*, TDorvTLSelChanging kind, auto&&...) { kinds.push_back(kind); };
    timeline.OnSelectionChange = note;
    selection.BeginExternChange(true);
    selection.SetEndPos(700);
    selection.SetEndPos(600);
    EXPECT_TRUE(kinds.empty());
    selection.EndExternChange();
    // Nothing is set between begin and end, so this adds no report.
    selection.BeginExternChange(false);
    selection.EndExternChange();
    EXPECT_EQ(std::exchange(kinds, {}), std::vector<int>{selEnd});
    // Both events write into the same list now, so the order between them is checked too.
    timeline.OnSelectionChanging = note;
    selection.BeginExternChange(false);
    // The start already is at 200, yet the step is noted.
    selection.SetStartPos(200, true);
    selection.EndExternChange();
    EXPECT_EQ(kinds, (std::vector<int>{selBegin, selStart, selStart, selFinish}));
}

TEST_F(Selection, FindsHandlesAndEnvelopes) {
    selection.SetFadeIn(100);
    selection.SetFadeOut(100);
    const auto hits = [&](std::initializer_list<int> columns, int hit) {
        for (int x : columns) EXPECT_EQ(selection.HitTest({x, 30}), hit) << x;
    };
    // The left edge belongs to the selection and the right one does not.
    hits({199, 800}, Hit::onNothing);
    hits({200, 299, 306, 694, 701, 799}, Hit::onBody);
    // A handle is six pixels wide and lies inwards from the end of its fade: 300 to 305 for the
    // fade in, 695 to 700 for the fade out.
    hits({300, 305}, Hit::onFadeIn);
    hits({695, 700}, Hit::onFadeOut);

    TDorvEnvelope3* ramp = selection.AddEnvelope(etRamp, 0, 1);
    TDorvEnvelope3* level = selection.AddEnvelope(etConstant, 0.5, 0);
    // The level line crosses the handle at 300, and envelopes are found before fades.
    hits({300, 500}, Hit::onEnvelopeLine);
    int first, second;
    // Coordinates count from the corner of the selection. Both lines meet in its middle, and the
    // one added first is found. Different indexes name the ends of a segment, equal ones a single
    // point, and -1 nothing.
    EXPECT_EQ(selection.GetEnvelopeByCoordinate(300, 27, first, second), ramp);
    EXPECT_EQ(Times(first, second), Times(0, 1));
    EXPECT_EQ(selection.GetEnvelopeByCoordinate(100, 27, first, second), level);
    EXPECT_EQ(selection.GetEnvelopeByCoordinate(0, static_cast<int>(ramp->EnvelopeToPoint(0)), first, second), ramp);
    EXPECT_EQ(Times(first, second), Times(0, 0));
    EXPECT_FALSE(selection.GetEnvelopeByCoordinate(50, 20, first, second));
    EXPECT_EQ(Times(first, second), Times(-1, -1));
    // The area of a constant is 3 pixels larger above and below than that of a ramp.
    EXPECT_EQ(level->Rect(), ramp->Rect().adjusted(0, -3, 0, 3));

    selection.SetFadeEnabled(false);
    selection.ClearEnvelope();
    hits({300, 700}, Hit::onBody);
}

TEST_F(Selection, KeepsOneEnvelopeActive) {
    selection.SetSelected(true);
    TDorvEnvelope3* envelopes[] = {selection.AddEnvelope(etRamp, 0, 1), selection.AddEnvelope(etRamp, 0, 1),
                                   selection.AddEnvelope(etRamp, 0, 1)};
    EXPECT_EQ(selection.ActiveEnvelope(), envelopes[2]);
    EXPECT_TRUE(envelopes[2]->Selected());
    // The active envelope moves from index 2 to 1; it must stay the same object and not the same
    // number.
    selection.DeleteEnvelope(0);
    EXPECT_EQ(selection.ActiveEnvelope(), envelopes[2]);
    selection.SetActiveEnvelopeIndex(0);
    EXPECT_FALSE(envelopes[2]->Selected());
    // This deletes the active one itself, so the remaining envelope takes over and is selected as
    // the selection is.
    selection.DeleteEnvelope(0);
    EXPECT_EQ(selection.ActiveEnvelope(), envelopes[2]);
    EXPECT_TRUE(envelopes[2]->Selected());
    selection.DeleteEnvelope(0);
    EXPECT_EQ(selection.ActiveEnvelopeIndex(), -1);
}

TEST_F(Selection, OnTryChangeCursorDecidesWhatCanBeGrabbed) {
    drag(204, 300);
    EXPECT_EQ(fades(), Times(100, 0)) << "without a handler everything can";

    std::vector<int> asked;
    timeline.OnTryChangeCursor = [&](QWidget*, void*, TDorvTLTryChangeCursor what, bool& accept) {
        asked.push_back(what);
        // Refusing the fade does not end the search: the selection below it is offered next.
        accept = what != tccFadeIn;
    };
    drag(302, 400);
    EXPECT_EQ(fades(), Times(100, 0));
    EXPECT_EQ(asked, (std::vector<int>{tccFadeIn, tccSelection})) << "the press came at a new place";
    mouse->move(at(line, 500));
    EXPECT_EQ(timeline.Container().cursor().shape(), Qt::OpenHandCursor);
}

TEST_F(Selection, HandlersMayDeleteIt) {
    const auto work = [&] {
        const auto point = [&](int x, double share) {
            // A share of 0 is 5 pixels above the bottom of the selection and 1 is 5 below its top;
            // -1 is far enough below to delete a point.
            const int top = line->TopSelectionOffset(), bottom = line->GetHeight() - line->BottomSelectionOffset();
            return at(line, x, static_cast<int>(std::lround(std::lerp(bottom - 5, top + 5, share))));
        };
        mouse->drag({point(204, 0.5), point(300, 0.5)});
        // The curve stays at 0 up to 500 and reaches 1 at 800, so it is 0.5 at 650 and the press
        // adds a point there. The next drag pulls the point at 500 out of the area.
        mouse->drag({point(650, 0.5), point(650, 0.7)}, Qt::ControlModifier);
        mouse->drag({point(500, 0), point(520, -1)});
        if (line->GetSelection(0)) line->GetSelection(0)->SetEndPos(600);
        mouse->drag({point(202, 0.5), point(250, 0.5)});
    };
    int deleted = 0;
    const auto watch = [&](auto event) {
        for (bool isAll : {true, false}) {
            line->ClearSelections();
            addSelection(line, 200, 800)->AddEnvelope(etPolyline, 0, 1)->AddPoint(300, 0);
            // Each event is tried twice, first deleting the selection and then only its envelopes.
            // The code that sent the event must not touch either afterwards.
            timeline.*event = [&, isAll](auto&&...) {
                ++deleted;
                if (isAll) return line->ClearSelections();
                if (line->GetSelection(0)) line->GetSelection(0)->ClearEnvelope();
            };
            work();
            timeline.*event = nullptr;
            // Shows that the handler was called at all; apart from that the test only has to get
            // through work().
            EXPECT_GT(std::exchange(deleted, 0), 0);
        }
    };
    watch(&TimelineEvents::OnAddEnvelopePoint);
    watch(&TimelineEvents::OnDeleteEnvelopePoint);
    watch(&TimelineEvents::OnChangeEnvelopePoint);
    watch(&TimelineEvents::OnSelectionChanging);
    watch(&TimelineEvents::OnSelectionChange);
    watch(&TimelineEvents::OnTryChangeCursor);
}

TEST_F(Selection, ItsPictureIsThatOfItsData) {
    controls::Skin skin;
    timeline.SetSkinData(&skin);
    selection.SetFadeIn(150);
    selection.AddEnvelope(etSmoothed, 0, 1)->AddPoint(300, 0);
    selection.SetSelected(true);
    TDorvSelection3* narrow = addSelection(line, 850, 852);
    const auto isFresh = [&] {
        // The first picture may use what is kept; the second is drawn after all of it was thrown
        // away. Any difference means that a change did not renew the kept picture.
        const QImage kept = picture();
        timeline.FullRedrawLines(true);
        return kept == picture();
    };
    EXPECT_TRUE(isFresh());
    EXPECT_EQ(picture().pixelColor(at(line, 350, 10)), skin.colors().accent) << "the fade";
    EXPECT_EQ(picture().pixelColor(at(line, 851)),
              DorvUTILS::ColorChannelsCombine(skin.colors().selection, skin.colors().accent))
        << "a bar";
    // Two pixels wide, it is drawn directly and keeps no picture.
    EXPECT_FALSE(narrow->hasPicture());

    // The views scroll by fractions of a pixel and by whole steps at the same zoom. At 310.5 to
    // 311.5 one unit fills 900 pixels, so the selection is 540000 wide.
    for (Times view : {Times(100, 550), {101.3, 551.3}, {300, 500}, {310, 510}, {310.5, 311.5}, {0, 900}}) {
        scale.SetViewRange(view.first, view.second);
        EXPECT_TRUE(isFresh()) << view.first;
    }
    selection.SetFadeIn(10);
    EXPECT_TRUE(isFresh());
    selection.ActiveEnvelope()->Clear();
    EXPECT_TRUE(isFresh());
    selection.ClearEnvelope();
    EXPECT_TRUE(isFresh());
    // The skin is destroyed before the timeline, which must not keep a pointer to it.
    timeline.SetSkinData(nullptr);
}

}  // namespace folioport::mediacontrols
