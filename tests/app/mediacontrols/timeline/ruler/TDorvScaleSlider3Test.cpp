/*
 * Checks a ruler alone: its view and range, the conversion between positions and pixels, mouse
 * gestures, events, painting, and the answers it gives to lines. The fixture is 900 pixels wide
 * over 0 to 9000, so with the full view a pixel is worth ten units and a click at 300 means 3000.
 * Tests either call the setters directly or send mouse events through Mouse, and then compare the
 * view, the position and the events that were recorded. Several handlers change or destroy what
 * the ruler is working on, so it has to check its state again after each event.
 */
#include <QApplication>
#include <QHelpEvent>
#include <QToolTip>
#include <cmath>
#include <limits>

#include <gtest/gtest.h>

#include "app/mediacontrols/timeline/ruler/ScaleQueries.h"
#include "app/mediacontrols/timeline/ruler/TDorvScaleSlider3.h"
#include "tests/app/mediacontrols/Mouse.h"

namespace folioport::mediacontrols {

namespace {

// Stands for a position that is no number; it fails every ordered comparison, so a plain range
// check can miss it.
constexpr double nan = std::numeric_limits<double>::quiet_NaN();

using View = std::pair<double, double>;

/// 900 pixels over 0 to 9000: ten units for each.
class Ruler : public testing::Test {
protected:
    Ruler() { ruler.resize(900, 24); }

    View view() const { return {ruler.StartView(), ruler.EndView()}; }
    static bool hasColor(const QImage& picture, const QRect& part, const QColor& color) {
        for (int y = part.y(); y < part.y() + part.height(); ++y)
            for (int x = part.x(); x < part.x() + part.width(); ++x)
                if (picture.pixelColor(x, y) == color) return true;
        return false;
    }

    TDorvScaleSlider3 ruler;
};

}  // namespace

TEST_F(Ruler, TheViewIsOrderedInsideTheRangeAndOneUnitWide) {
    // Swapped ends are sorted and ends outside are cut to the range. A view under one unit grows
    // to the left from its end, as 5000.5 - 1 = 4999.5, except at 0, where it grows to the right.
    // With nan the old view stays.
    const struct {
        View asked, view;
    } cases[] = {
        {{8000, 2000}, {2000, 8000}},       {{0, 0}, {0, 1}},         {{9000, 9000}, {8999, 9000}},
        {{5000, 5000.5}, {4999.5, 5000.5}}, {{-5, 1e300}, {0, 9000}}, {{nan, 10}, {0, 9000}},
        {{9500, 12000}, {8999, 9000}},
    };
    for (const auto& [asked, expected] : cases) {
        // Starts each case from the full view, which is therefore what a refused request leaves.
        ruler.ZoomFull();
        ruler.SetViewRange(asked.first, asked.second);
        EXPECT_EQ(view(), expected) << asked.first << " to " << asked.second;
    }
}

TEST_F(Ruler, ZoomsAndScrolls) {
    ruler.SetSelectPos(4500);
    ruler.ZoomIn();
    // Half of the span, 4500, is laid around the position: 4500 - 2250 to 4500 + 2250.
    EXPECT_EQ(view(), View(2250, 6750));
    // The fraction is dropped, so the view moves by 100.
    ruler.Scrolling(-100.9);
    EXPECT_EQ(view(), View(2150, 6650));
    // The view stops at the end of the range and keeps its span.
    ruler.Scrolling(1e9);
    EXPECT_EQ(view(), View(4500, 9000));
    ruler.ZoomOut();
    // Half of the span, 2250, is added on both sides, and the right end is cut at 9000.
    EXPECT_EQ(view(), View(2250, 9000));
    ruler.SetSelectPos(9000);
    // The halving stops at a span of one unit.
    for (int step = 0; step < 20; ++step) ruler.ZoomIn();
    EXPECT_EQ(view(), View(8999, 9000));
    ruler.ZoomFull();
    EXPECT_EQ(view(), View(0, 9000));
}

TEST_F(Ruler, ARangeThatIsMovedKeepsAView) {
    // For a moment the start lies behind the old end of 9000. The view has to be usable again once
    // the end follows.
    ruler.SetMinPos(20000);
    ruler.SetMaxPos(30000);
    EXPECT_EQ(view(), View(20000, 30000));
    ruler.SetMinPos(0);
    ruler.SetMaxPos(100);
    EXPECT_EQ(view(), View(0, 100));
    // Start and end are now equal, so the conversion below must not divide by the empty range.
    ruler.SetMaxPos(0);
    EXPECT_EQ(view(), View(0, 0));
    EXPECT_EQ(ruler.PosToPixel(0, true), 0);
}

TEST_F(Ruler, PositionsStayInTheRangeAndItsLimits) {
    ruler.SetSelectPos(4500.2);
    // The new position is less than one unit from the old one, so it is taken as no change.
    ruler.SetSelectPos(4500.4);
    EXPECT_EQ(ruler.SelectPos(), 4500.2) << "within one unit";
    // Positions outside the range are refused, while those inside it but beyond a cursor limit, as
    // below, are moved to the limit.
    for (const double refused : {9000.5, -1.0, nan}) ruler.SetSelectPos(refused);
    EXPECT_EQ(ruler.SelectPos(), 4500.2);
    ruler.SetMinCursorPos(1000);
    ruler.SetSelectPos(500);
    EXPECT_EQ(ruler.SelectPos(), 1000);
    // -1 lifts the lower limit; otherwise it would stay above the new upper limit of 800.
    ruler.SetMinCursorPos(-1);
    // A new limit moves the present position at once.
    ruler.SetMaxCursorPos(800);
    EXPECT_EQ(ruler.SelectPos(), 800);
    ruler.SetCriticalPos(2000);
    // The small area would reach past the critical position at 2000, so it is not taken.
    ruler.SetSmallAreaSize(3000);
    EXPECT_EQ(ruler.SmallAreaSize(), 0);
}

TEST_F(Ruler, PixelsAreRoundedOnce) {
    ruler.SetViewRange(100.5, 101.75);  // 720 pixels for each unit
    // (101 - 100.5) * 720 = 360.
    EXPECT_EQ(ruler.PosToPixel(101, false), 360);
    // 1.6 pixels are rounded to 2, not cut to 1.
    EXPECT_EQ(ruler.PosToPixel(100.5 + 1.0 / 720 * 1.6, false), 2);
    // The result is held at a farthest pixel, since a huge position would not fit into an int.
    EXPECT_EQ(ruler.PosToPixel(-1e300, false), -ParentQueries::farthestPixel);
    // With true the whole range is spread over the width instead of the view.
    EXPECT_EQ(ruler.PosToPixel(9000, true), 900);
    EXPECT_EQ(ruler.PixelToPos(360, false), 101);
    EXPECT_EQ(ruler.PixelToPos(100'000'000, true), 9000);
    EXPECT_EQ(ruler.dPosTodPixel(1), 720);
    EXPECT_EQ(ruler.dPixelTodPos(720), 1);
    // Without a width there is no scale to divide by, and the pixel itself comes back.
    ruler.resize(0, 24);
    EXPECT_EQ(ruler.PixelToPos(7, false), 7);
}

TEST_F(Ruler, PlaybackPagesTheViewAndKeepsItsSpan) {
    ruler.SetViewRange(1000, 4000);
    ruler.BeginMoveCursor();
    // The cursor passes the end at 4000, and the next page starts there with the same span of
    // 3000.
    ruler.DrawMoveCursor(4001);
    EXPECT_EQ(view(), View(4000, 7000));
    ruler.SetViewRange(4000, 8000);
    // A full page would be 8000 to 12000. It is pulled back to end at 9000, so the span of 4000 is
    // kept and the cursor at 8100 is still inside.
    ruler.DrawMoveCursor(8100);
    EXPECT_EQ(view(), View(5000, 9000));
    EXPECT_EQ(ruler.MoveCursorPos(), 8100);
}

TEST_F(Ruler, AClickMovesThePositionAndADragOfTheThumbTellsOfEachStep) {
    Mouse mouse(ruler);
    std::vector<double> changing;
    int changes = 0;
    // The handler can refuse a step or put another position in its place, and the test uses both.
    ruler.OnPosChanging = [&](QWidget* sender, double& position, bool& accept) {
        EXPECT_EQ(sender, &ruler);
        changing.push_back(position);
        if (position == 4000) accept = false;
        if (position == 5000) position = 5005;
    };
    ruler.OnPosChange = [&](QWidget*) { ++changes; };

    mouse.click({300, 20});
    EXPECT_EQ(ruler.SelectPos(), 3000);
    EXPECT_EQ(changes, 1);
    EXPECT_TRUE(changing.empty());

    // Puts the position a little beside a whole pixel, at 300.4.
    ruler.SetSelectPos(3004);
    mouse.click({302, 20});
    EXPECT_EQ(ruler.SelectPos(), 3004) << "a click on the thumb moves nothing";

    mouse.press({302, 20});  // two pixels beside the position
    // The distance of two pixels between press and position is kept: 402 stands for pixel 400,
    // which is 4000 and refused, and 502 for 5000, which the handler turns into 5005.
    for (int x : {402, 502}) {
        mouse.move({x, 20});
        EXPECT_EQ(ruler.SelectPos(), x == 402 ? 3004 : 5005);
    }
    mouse.release({502, 20});
    EXPECT_EQ(changing, (std::vector<double>{4000, 5000}));
    // The count has risen by one over SetSelectPos, the click on the thumb and a drag of two
    // steps.
    EXPECT_EQ(changes, 2);

    mouse.doubleClick({700, 20});
    EXPECT_EQ(ruler.SelectPos(), 7000);
    EXPECT_EQ(changes, 3) << "the second press of a double click is none";
}

TEST_F(Ruler, AThumbThatIsHeldAtTheEdgeScrollsTowardsIt) {
    Mouse mouse(ruler);
    ruler.SetViewRange(4000, 8000);
    // 4010 lies about two pixels from the left edge, so the press at 3 takes the thumb.
    ruler.SetSelectPos(4010);
    mouse.press({3, 20});
    // The mouse does not move here, so the scrolling has to go on by itself while the thumb is
    // held.
    EXPECT_TRUE(QTest::qWaitFor([&] { return ruler.StartView() < 4000; }));
    EXPECT_DOUBLE_EQ(ruler.EndView() - ruler.StartView(), 4000);
    EXPECT_EQ(ruler.SelectPos(), ruler.StartView());
    // Away from the edges the view rests, which gives the start for the other direction.
    mouse.move({450, 20});
    const View rest = view();
    mouse.move({901, 20});
    EXPECT_TRUE(QTest::qWaitFor([&] { return ruler.StartView() > rest.first; })) << "just outside";
    EXPECT_EQ(ruler.SelectPos(), ruler.EndView());
    mouse.release({901, 20});
    const View end = view();
    // Leaves time for a scroll step that might still come after the release.
    QTest::qWait(200);
    EXPECT_EQ(view(), end);
}

TEST_F(Ruler, AHorizontalDragZoomsAroundThePosition) {
    Mouse mouse(ruler);
    ruler.SetSelectPos(4500);
    mouse.press({200, 20});
    mouse.move({205, 20});
    EXPECT_EQ(view(), View(0, 9000)) << "may still be a click";
    // The pointer's distance from the left edge doubles from 200 to 400, and the span halves from
    // 9000 to 4500 around the position.
    mouse.move({400, 20});
    mouse.release({400, 20});
    EXPECT_EQ(view(), View(2250, 6750));
    EXPECT_EQ(ruler.SelectPos(), 4500);

    // The press is at pixel 0, so a ratio of distances would divide by zero.
    mouse.drag({{0, 20}, {0, 20}, {10, 20}, {20, 20}});
    EXPECT_TRUE(std::isfinite(ruler.StartView()) && ruler.EndView() - ruler.StartView() >= 1);
    mouse.drag({{800, 20}, {-50, 20}, {2, 20}});
    EXPECT_EQ(view(), View(0, 9000));

    ruler.ZoomByMouse = false;
    mouse.drag({{200, 20}, {400, 20}});
    EXPECT_EQ(view(), View(0, 9000));
    // Without zooming the drag ends like a click at the place of the release, 400 * 10.
    EXPECT_EQ(ruler.SelectPos(), 4000);
}

TEST_F(Ruler, MarkersAreDraggedAndFixedOnesAreJumpedTo) {
    Mouse mouse(ruler);
    ruler.Markers().AddMarker(2000)->Fixed = true;
    TDorvMarker3* marker = ruler.Markers().AddMarker(4000);
    std::vector<std::pair<int, double>> steps;
    std::vector<int> changes;
    ruler.OnMarkerPosChanging = [&](QWidget*, int index, double& value) { steps.emplace_back(index, value); };
    ruler.OnMarkerPosChange = [&](QWidget*, int index) { changes.push_back(index); };

    mouse.press({401, 20});
    // The press was one pixel beside the marker, so 501 means 5000. Pixel 2000 is far outside and
    // the marker stops at 9000, then follows the pointer back to 6000.
    mouse.move({501, 20});
    mouse.move({2000, 20});
    EXPECT_EQ(marker->Value(), 9000);
    mouse.move({601, 20});
    mouse.release({601, 20});
    EXPECT_EQ(marker->Value(), 6000);
    EXPECT_EQ(steps, (std::vector<std::pair<int, double>>{{1, 5000}, {1, 9000}, {1, 6000}}));
    // The steps were told one by one, but the change is told once, at the release.
    EXPECT_EQ(changes, std::vector{1});
    EXPECT_EQ(ruler.SelectPos(), 0);

    // The click is three pixels beside the fixed marker, and the position becomes exactly 2000,
    // not 2030.
    mouse.click({203, 20});
    EXPECT_EQ(ruler.SelectPos(), 2000);
    EXPECT_EQ(changes.size(), 1U);
}

TEST_F(Ruler, MarkersTellTheirHintWhenTheListShowsHints) {
    const Mouse mouse(ruler);
    ruler.setToolTip("ruler");
    ruler.Markers().AddMarker(4000)->Hint = "marker";
    const auto hintAt = [&](int x) {
        // Sends the event that Qt would send after a rest of the pointer, so the test need not
        // wait for it.
        QHelpEvent event(QEvent::ToolTip, {x, 20}, ruler.mapToGlobal(QPoint(x, 20)));
        QApplication::sendEvent(&ruler, &event);
        return QToolTip::text();
    };
    EXPECT_EQ(hintAt(400), "ruler");
    ruler.Markers().ShowHints = true;
    EXPECT_EQ(hintAt(400), "marker");
    EXPECT_EQ(hintAt(500), "ruler");
}

TEST_F(Ruler, HandlersMayDeleteTheMarkerOrTheRuler) {
    Mouse mouse(ruler);
    for (double value : {2000, 4000}) ruler.Markers().AddMarker(value)->SetFullDraw(true);
    int changes = 0;
    ruler.OnMarkerPosChange = [&](QWidget*, int index) {
        ++changes;
        // The marker is deleted from inside the event that reports it, so the ruler must not use
        // it afterwards.
        ruler.Markers().DeleteMarker(index);
    };
    mouse.drag({{200, 20}, {300, 20}});
    EXPECT_EQ(changes, 1);
    EXPECT_EQ(ruler.Markers().Count(), 1);

    // The list is emptied at the first move, and the later moves and the release find no marker to
    // drag.
    ruler.OnMarkerPosChanging = [&](QWidget*, int, double&) { ruler.Markers().Clear(); };
    mouse.press({400, 20});
    mouse.move({500, 20});
    mouse.move({600, 20});
    mouse.release({600, 20});
    EXPECT_EQ(changes, 1) << "the drag has ended with its marker";
    EXPECT_EQ(ruler.SelectPos(), 0);

    auto* other = new TDorvScaleSlider3;
    other->resize(900, 24);
    Mouse onOther(*other);
    // The pointer is cleared before the deletion, so a second event could not delete again.
    // ZoomIn() must not touch its ruler once this event returns.
    other->OnViewRangeChange = [&](QWidget*) { delete std::exchange(other, nullptr); };
    other->ZoomIn();
    EXPECT_FALSE(other);
}

TEST_F(Ruler, AGestureWhoseReleaseNeverComesEnds) {
    Mouse mouse(ruler);
    int changes = 0;
    ruler.OnPosChange = [&](QWidget*) { ++changes; };
    mouse.press({1, 20});
    mouse.move({300, 20});
    // The press was one pixel beside the position 0, so 300 stands for pixel 299.
    EXPECT_EQ(ruler.SelectPos(), 2990);
    // Hiding ends the drag as a release would and tells the change once. The moves after show()
    // then belong to no press.
    ruler.hide();
    EXPECT_EQ(changes, 1);
    ruler.show();
    mouse.move({600, 20});
    mouse.release({600, 20});
    EXPECT_EQ(ruler.SelectPos(), 2990);
}

TEST_F(Ruler, DrawsEachPartInItsPlace) {
    controls::Skin skin;
    ruler.SetSkinData(&skin);
    ruler.SetSelectPos(4500);
    ruler.SetCriticalPos(7000);
    ruler.SetSmallAreaSize(2000);
    ruler.SetBigAreaSize(8000);
    ruler.Markers().AddMarker(3000);
    // The areas end at pixels 200 and 800, and the critical one runs from 700 to the end of the
    // big area. That is why 750 has the error colour and 850 is plain ground.
    for (const auto& colors : {controls::SkinColors::light(), controls::SkinColors::dark()}) {
        skin.SetColors(colors);
        const QImage picture = ruler.grab().toImage();
        EXPECT_EQ(picture.pixelColor(850, 22), colors.ground);
        EXPECT_EQ(picture.pixelColor(450, 20), colors.accent) << "the stem of the thumb";
        EXPECT_EQ(picture.pixelColor(100, 22), colors.accent) << "the small area";
        EXPECT_NE(picture.pixelColor(300, 22), colors.ground) << "the big area";
        EXPECT_EQ(picture.pixelColor(750, 22), colors.error) << "the critical area";
        EXPECT_EQ(picture.pixelColor(300, 1), colors.quietText) << "the marker";
    }
}

TEST_F(Ruler, ShowsItsLastPictureDuringAnUpdate) {
    const QImage before = ruler.grab().toImage();
    ruler.BeginUpdate();
    ruler.SetSelectPos(4500);
    EXPECT_EQ(ruler.grab().toImage(), before);
    ruler.EndUpdate();
    // The second call has no BeginUpdate to match and is ignored.
    ruler.EndUpdate();
    EXPECT_NE(ruler.grab().toImage(), before);
}

TEST_F(Ruler, AnswersTheQuestionsOfLinesByNumber) {
    ruler.SetViewRange(0, 900);
    ruler.SetSelectPos(450);
    ruler.SetMinCursorPos(10);
    ruler.SetMaxCursorPos(800);
    ruler.SetCursorStyle(3);
    ruler.Markers().AddMarker(100);
    ruler.Markers().AddMarker(200)->SetVisible(false);
    ruler.Markers().AddMarker(300)->SetFullDraw(true);
    ruler.Markers().SetActivedMarker(2);
    // Lines know the ruler through numbered questions. A hidden marker, an unknown number or a
    // value that does not apply gives -1.
    ScaleQueries queries(&ruler);
    const struct {
        TDorvTLIntParam3 question;
        double value, answer;
    } cases[] = {
        {ipScaleMarkerLimit, 0, 13},   {ipScaleValue, -1, 3},     {ipScaleValue, -2, 900},    {ipScaleValue, 1, 900},
        {ipScaleValue, 5, 9000},       {ipScaleValue, 7, -1},     {ipScaleValue, 8, 450},     {ipScaleValue, 9, 10},
        {ipScaleValue, 10, 800},       {ipScaleValue, 11, -1},    {ipScaleValue, 12, 300},    {ipScaleValue, 99, -1},
        {ipPosToPixel, 12.4, 12},      {ipPixelToPos, 12.9, 12},  {ipScaleMarkerPos, 0, 100}, {ipScaleMarkerPos, 1, -1},
        {ipScaleMarkerFullDraw, 2, 1}, {ipAreaMarkerPos, -1, -1}, {ipHeadChanged, 0, -1},     {ipSnap, 77.5, 77.5},
    };
    for (const auto& [question, value, answer] : cases)
        EXPECT_EQ(queries.GetParentParameter(question, value), answer) << question << " " << value;
    EXPECT_EQ(queries.GetParentColor(icMarker, 2), QColor(Qt::red));
    EXPECT_EQ(queries.GetParentColor(icCursor, 0), QColor(0, 128, 0));
    EXPECT_FALSE(queries.GetParentColor(static_cast<TDorvTLIntColorParam3>(2), 0).isValid());
    // The answer is the value that was passed in, whereas the same question to the ruler above
    // gave 9000.
    EXPECT_EQ(ParentQueries::none().GetParentParameter(ipScaleValue, 5), 5) << "without a ruler";
}

}  // namespace folioport::mediacontrols
