#include <limits>

#include <gtest/gtest.h>

#include "tests/app/mediacontrols/Mouse.h"
#include "tests/app/mediacontrols/timeline/clips/Track.h"

namespace folioport::mediacontrols {

namespace {

using Range = std::pair<double, double>;

/// A selection from 200 to 800.
class Selection : public testing::Test {
protected:
    Range range() const { return {selection.StartPos(), selection.EndPos()}; }
    Range fades() const { return {selection.FadeIn(), selection.FadeOut()}; }

    Track track;
    TDorvSelection3& selection = track.selection();
    using Hit = TDorvSelection3::Hit;
    static constexpr int middle = Track::height / 2;
};

}  // namespace

TEST_F(Selection, KeepsRoomForItsFades) {
    selection.SetFadeIn(2);
    selection.SetFadeOut(3);
    selection.SetStartPos(900);
    EXPECT_EQ(range(), Range(795, 800));
    selection.SetEndPos(0);
    EXPECT_EQ(range(), Range(795, 800));
    selection.SetPos(100, 100);
    EXPECT_EQ(range(), Range(95, 100));
    selection.Move(7);
    EXPECT_EQ(range(), Range(7, 12));
    selection.SetFadeIn(2.5);
    selection.SetFadeOut(-1);
    selection.SetEndPos(std::numeric_limits<double>::infinity());
    EXPECT_EQ(fades(), Range(2, 3));
    EXPECT_EQ(range(), Range(7, 12));
}

TEST_F(Selection, FollowsTheView) {
    EXPECT_EQ(selection.DrawRect(), QRect(200, 5, 600, 100));
    track.ruler.SetViewRange(500, 1000);
    EXPECT_EQ(selection.DrawRect(), QRect(-600, 5, 1200, 100));
    EXPECT_EQ(selection.ViewRect(), QRect(0, 5, 600, 100));
    selection.SetDrawRect({-600, 5, 1300, 100});
    EXPECT_EQ(range(), Range(200, 850));
    track.ruler.SetViewRange(900, 1000);
    EXPECT_FALSE(selection.IsVisible());
}

TEST_F(Selection, TheMouseDragsFades) {
    std::vector<int> changing;
    track.events.OnSelectionChanging = [&](QWidget*, TDorvTLSelChanging kind, auto&&...) { changing.push_back(kind); };
    std::vector<std::pair<int, Range>> changed;
    track.events.OnSelectionChange = [&](QWidget* sender, TDorvTLSelChanging kind, TDorvLine3*, TDorvSelection3* told,
                                         double start, double end, double fadeIn, double fadeOut) {
        EXPECT_EQ(sender, &track);
        EXPECT_EQ(told, &selection);
        EXPECT_EQ(Range(start, end), Range(200, 800));
        changed.push_back({kind, {fadeIn, fadeOut}});
    };
    Mouse mouse(track);
    mouse.drag({{202, middle}, {300, middle}});
    EXPECT_EQ(fades(), Range(100, 0));
    EXPECT_EQ(changing, (std::vector<int>{selBegin, selFadeIn, selFadeIn, selFinish}));
    mouse.drag({{799, middle}, {100, middle}});
    EXPECT_EQ(fades(), Range(100, 500)) << "they meet";
    mouse.drag({{303, middle}, {150, middle}});
    EXPECT_EQ(fades(), Range(0, 500));
    EXPECT_EQ(changed, (std::vector<std::pair<int, Range>>{
                           {selFadeIn, {100, 0}}, {selFadeOut, {100, 500}}, {selFadeIn, {0, 500}}}));
}

TEST_F(Selection, HandlersMayChangeTheTimes) {
    track.events.OnSelectionChanging = [&](QWidget*, TDorvTLSelChanging kind, TDorvLine3*, TDorvSelection3*,
                                           double& start, double&, double& fadeIn, double&) {
        if (kind != selFadeIn) return;
        start = 100;
        fadeIn = std::min(fadeIn, 50.0);
    };
    Mouse(track).drag({{202, middle}, {300, middle}});
    EXPECT_EQ(range(), Range(100, 800));
    EXPECT_EQ(fades(), Range(50, 0));
}

TEST_F(Selection, ATrimIsReportedAtItsEnd) {
    std::vector<int> kinds;
    const auto note = [&](QWidget*, TDorvTLSelChanging kind, auto&&...) { kinds.push_back(kind); };
    track.events.OnSelectionChange = note;
    selection.BeginExternChange(true);
    selection.SetEndPos(700);
    selection.SetEndPos(600);
    EXPECT_TRUE(kinds.empty());
    selection.EndExternChange();
    selection.BeginExternChange(false);
    selection.EndExternChange();
    EXPECT_EQ(std::exchange(kinds, {}), std::vector<int>{selEnd});
    track.events.OnSelectionChanging = note;
    selection.BeginExternChange(false);
    selection.SetStartPos(200, true);
    selection.EndExternChange();
    EXPECT_EQ(kinds, (std::vector<int>{selBegin, selStart, selStart, selFinish}));
}

TEST_F(Selection, FindsHandlesAndEnvelopes) {
    selection.SetFadeIn(100);
    selection.SetFadeOut(100);
    const auto hits = [&](std::initializer_list<int> columns, int hit) {
        for (int x : columns) EXPECT_EQ(selection.HitTest({x, middle}), hit) << x;
    };
    hits({199, 800}, Hit::onNothing);
    hits({200, 299, 306, 694, 701, 799}, Hit::onBody);
    hits({300, 305}, Hit::onFadeIn);
    hits({695, 700}, Hit::onFadeOut);

    TDorvEnvelope3* ramp = selection.AddEnvelope(etRamp, 0, 1);
    TDorvEnvelope3* level = selection.AddEnvelope(etConstant, 0.5, 0);
    hits({300, 500}, Hit::onEnvelopeLine);
    int first, second;
    EXPECT_EQ(selection.GetEnvelopeByCoordinate(300, 50, first, second), ramp);
    EXPECT_EQ(Range(first, second), Range(0, 1));
    EXPECT_EQ(selection.GetEnvelopeByCoordinate(100, 50, first, second), level);
    EXPECT_EQ(selection.GetEnvelopeByCoordinate(0, static_cast<int>(ramp->EnvelopeToPoint(0)), first, second), ramp);
    EXPECT_EQ(Range(first, second), Range(0, 0));
    EXPECT_FALSE(selection.GetEnvelopeByCoordinate(50, 20, first, second));
    EXPECT_EQ(Range(first, second), Range(-1, -1));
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
    selection.DeleteEnvelope(0);
    EXPECT_EQ(selection.ActiveEnvelope(), envelopes[2]);
    selection.SetActiveEnvelopeIndex(0);
    EXPECT_FALSE(envelopes[2]->Selected());
    selection.DeleteEnvelope(0);
    EXPECT_EQ(selection.ActiveEnvelope(), envelopes[2]);
    EXPECT_TRUE(envelopes[2]->Selected());
    selection.DeleteEnvelope(0);
    EXPECT_EQ(selection.ActiveEnvelopeIndex(), -1);
}

TEST_F(Selection, OnTryChangeCursorDecidesWhatCanBeGrabbed) {
    Mouse mouse(track);
    mouse.drag({{202, middle}, {300, middle}});
    EXPECT_EQ(fades(), Range(100, 0)) << "without a handler everything can";

    std::vector<int> asked;
    track.events.OnTryChangeCursor = [&](QWidget*, void*, TDorvTLTryChangeCursor what, bool& accept) {
        asked.push_back(what);
        accept = what != tccFadeIn;
    };
    mouse.press({302, middle});
    mouse.move({400, middle});
    mouse.release({400, middle});
    EXPECT_EQ(fades(), Range(100, 0));
    EXPECT_EQ(asked, (std::vector<int>{tccFadeIn, tccSelection})) << "the press came at a new place";
    EXPECT_EQ(track.cursor().shape(), Qt::OpenHandCursor);
}

TEST_F(Selection, HandlersMayDeleteIt) {
    const auto build = [&] {
        track.events = {};
        track.clear();
        TDorvSelection3& made = track.add(200, 800);
        made.AddEnvelope(etPolyline, 0, 1)->AddPoint(300, 0);
    };
    Mouse mouse(track);
    const auto work = [&] {
        mouse.drag({{202, 20}, {300, 20}});
        mouse.drag({{650, 52}, {650, 30}}, Qt::ControlModifier);
        mouse.drag({{500, 102}, {520, 130}});
        if (!track.selections.empty()) track.selection().SetEndPos(600);
        if (track.selections.empty()) return;
        track.selection().BeginExternChange(false);
        if (!track.selections.empty()) track.selection().EndExternChange();
    };
    int deleted = 0;
    const auto all = [&](auto&&...) {
        ++deleted;
        track.clear();
    };
    const auto envelopes = [&](auto&&...) {
        ++deleted;
        if (!track.selections.empty()) track.selection().ClearEnvelope();
    };
    const auto watch = [&](auto member) {
        build();
        track.events.*member = all;
        work();
        build();
        track.events.*member = envelopes;
        work();
        EXPECT_GE(std::exchange(deleted, 0), 2);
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
    Track skinned(&skin);
    TDorvSelection3& shown = skinned.selection();
    shown.SetFadeIn(150);
    shown.AddEnvelope(etSmoothed, 0, 1)->AddPoint(300, 0);
    shown.SetSelected(true);
    skinned.add(900, 902);
    const auto isFresh = [&] {
        const QImage kept = skinned.grab().toImage();
        skinned.param.dropPictures();
        return kept == skinned.grab().toImage();
    };
    EXPECT_TRUE(isFresh());
    EXPECT_EQ(skinned.grab().toImage().pixelColor(350, 20), skin.colors().accent) << "the fade";
    EXPECT_EQ(skinned.grab().toImage().pixelColor(901, 20).rgb(),
              DorvUTILS::ColorChannelsCombine(skin.colors().selection, skin.colors().accent).rgb())
        << "a bar";
    EXPECT_FALSE(skinned.selections.back()->hasPicture());

    for (Range view : {Range(100, 900), {101.3, 901.3}, {300, 500}, {310, 510}, {310.5, 311.5}, {0, 1000}}) {
        skinned.ruler.SetViewRange(view.first, view.second);
        EXPECT_TRUE(isFresh()) << view.first;
    }
    shown.SetFadeIn(10);
    EXPECT_TRUE(isFresh());
    shown.ActiveEnvelope()->Clear();
    EXPECT_TRUE(isFresh());
    shown.ClearEnvelope();
    EXPECT_TRUE(isFresh());
}

}  // namespace folioport::mediacontrols
