/*
 * Tests the value curve that lies over a selection: its points, its reading, its drawing area and
 * its handling by the mouse. Times of points count from the start of the selection, so trimming
 * the start shifts them while moving the selection leaves them alone. The fixture builds an
 * envelope from a list of points, and record() turns the point events into short text that told()
 * returns and empties. Mouse tests go through at(), which converts a time and a value to a pixel
 * of the window.
 */
#include <limits>

#include "tests/app/mediacontrols/timeline/lines/TimelineWindow.h"

namespace folioport::mediacontrols {

// It stands outside the unnamed namespace because GoogleTest finds it by argument-dependent
// lookup, in the namespace of TDorvPoint.
void PrintTo(const TDorvPoint& point, std::ostream* stream) { *stream << '(' << point.X << ", " << point.Y << ')'; }

namespace {

using Points = std::vector<TDorvPoint>;

/// A selection from 200 to 1200 with one envelope.
class Envelope : public testing::Test, public TimelineWindow {
protected:
    // The first and the last point lend only their values: their times come from the selection, 0
    // and 1200 - 200 = 1000. Lists passed here must therefore begin at 0 and end at 1000.
    TDorvEnvelope3& make(TDorvTLEnvelopeType type, const Points& points) {
        selection.SetPos(200, 1200);
        TDorvEnvelope3& envelope = *selection.AddEnvelope(type, points.front().Y, points.back().Y);
        for (std::size_t index = 1; index + 1 < points.size(); ++index)
            envelope.AddPoint(points[index].X, points[index].Y);
        return envelope;
    }
    static Points pointsOf(const TDorvEnvelope3& envelope) {
        Points points;
        for (int index = 0; index < envelope.GetCountNew(); ++index) points.push_back(envelope.GetValue(index));
        return points;
    }
    /// Each event of a point as a letter and its index.
    void record() {
        const auto note = [this](char letter) {
            return [this, letter](QWidget* sender, TDorvLine3*, TDorvSelection3* told, TDorvEnvelope3* envelope,
                                  int index) {
                EXPECT_EQ(sender, &timeline);
                EXPECT_EQ(told, &selection);
                // Events are expected only from the active envelope, so a test that records must
                // work with that one.
                EXPECT_EQ(envelope, selection.ActiveEnvelope());
                told_ += letter + std::to_string(index) + ' ';
            };
        };
        timeline.OnAddEnvelopePoint = note('a');
        timeline.OnDeleteEnvelopePoint = note('d');
        timeline.OnChangeEnvelopePoint = note('c');
    }
    // Reading also empties the text, so each check sees only what came since the one before.
    std::string told() { return std::exchange(told_, {}); }
    /// The window's point of a value.
    QPoint at(const TDorvEnvelope3& envelope, double time, double value) const {
        return TimelineWindow::at(
            line, scale.PosToPixel(selection.StartPos() + time, false),
            selection.DrawRect().y() + static_cast<int>(std::lround(envelope.EnvelopeToPoint(value))));
    }
    TDorvEnvelope3::Hit hit(TDorvEnvelope3& envelope, double time, double value) const {
        // HitTest counts from the corner of the visible part of the selection, so the origin of
        // the line and that of ViewRect are taken off.
        return envelope.HitTest(at(envelope, time, value) - TimelineWindow::at(line, 0, 0) -
                                selection.ViewRect().topLeft());
    }

    TDorvLine3* line = timeline.AddLine();
    TDorvSelection3& selection = *line->AddSelection();

private:
    std::string told_;
};

// Rises to 1 at 400 and falls to 0 at 1000; halfway down, at 700, it is 0.5, and so it is at 200
// on the way up.
const Points hill{{0, 0}, {400, 1}, {1000, 0}};

}  // namespace

TEST_F(Envelope, FollowsItsSelection) {
    // A trim cuts the curve and puts a new end at the value found there. For the left trim 200 are
    // cut off: the curve starts at 0.5 and the peak moves from 400 to 200. A cut right at a point
    // leaves no double. A longer ramp goes on in its direction up to the maximum: 0.8 at 1000
    // would be 1.6 at 2000 and becomes 1. Of two points at the same time the earlier one gives the
    // new start, hence 1 in the last case.
    const struct {
        const char* name;
        TDorvTLEnvelopeType type;
        Points before;
        double start, end;
        Points after;
    } cases[] = {
        {"right trim", etPolyline, hill, 200, 900, {{0, 0}, {400, 1}, {700, 0.5}}},
        {"left trim", etPolyline, hill, 400, 1200, {{0, 0.5}, {200, 1}, {800, 0}}},
        {"to a point", etPolyline, hill, 600, 1200, {{0, 1}, {600, 0}}},
        {"longer to the right", etPolyline, hill, 200, 1300, {{0, 0}, {400, 1}, {1000, 0}, {1100, 0}}},
        {"move", etPolyline, hill, 300, 1300, hill},
        {"move and trim", etPolyline, hill, 300, 1000, {{0, 0}, {400, 1}, {700, 0.5}}},
        {"ramp", etRamp, {{0, 0}, {1000, 1}}, 200, 700, {{0, 0}, {500, 0.5}}},
        {"ramp from the left", etRamp, {{0, 0}, {1000, 1}}, 700, 1200, {{0, 0.5}, {500, 1}}},
        {"ramp, longer", etRamp, {{0, 0}, {1000, 0.8}}, 200, 2200, {{0, 0}, {2000, 1}}},
        {"constant", etConstant, {{0, 0.3}, {1000, 0.3}}, 700, 1200, {{0, 0.3}, {500, 0.3}}},
        {"step at the new start", etPolyline, {{0, 0}, {400, 1}, {400, 0}, {1000, 0}}, 600, 1200, {{0, 1}, {600, 0}}},
    };
    for (const auto& [name, type, before, start, end, after] : cases) {
        selection.ClearEnvelope();
        TDorvEnvelope3& envelope = make(type, before);
        selection.SetPos(start, end);
        EXPECT_EQ(pointsOf(envelope), after) << name;
    }
}

TEST_F(Envelope, CanComeBeforeTheTimes) {
    TDorvSelection3& late = *line->AddSelection();
    // The selection has no times yet; the end point gets its time from SetPos, 500 - 100 = 400.
    TDorvEnvelope3* envelope = late.AddEnvelope(etPolyline, 0, 1);
    late.SetPos(100, 500);
    EXPECT_EQ(pointsOf(*envelope), (Points{{0, 0}, {400, 1}}));
}

TEST_F(Envelope, KeepsItsPlaceInManySmallTrims) {
    TDorvEnvelope3& envelope = make(etPolyline, hill);
    record();
    // False announces a trim of the start, true one of the end. A point is added beside the moving
    // edge now, and another is deleted at the end, so the count is three again.
    selection.BeginExternChange(false);
    EXPECT_EQ(told(), "a1 ");
    for (int step = 0; step < 300; ++step) selection.SetStartPos(200 + step * 1.1);
    // At 650 the peak, which lies at 200 + 400 = 600, is cut off, and 100 lies before the former
    // start. Both must leave no trace once the start is at 400, so the trim has to work from the
    // points it began with.
    for (double start : {650.0, 100.0, 400.0}) selection.SetStartPos(start);
    EXPECT_EQ(told(), "");
    selection.EndExternChange();
    EXPECT_EQ(told(), "d0 c0 ");
    ASSERT_EQ(envelope.GetCountNew(), 3);
    const Points expected{{0, 0.5}, {200, 1}, {800, 0}};
    for (int index = 0; index < 3; ++index) {
        EXPECT_NEAR(envelope.GetValueX(index), expected[index].X, 1e-9);
        EXPECT_NEAR(envelope.GetValueY(index), expected[index].Y, 1e-9);
    }

    selection.BeginExternChange(true);
    selection.SetEndPos(500);
    // The selection is 100 long now, but the line still aims at the hidden peak: from 0.5 at 0 to
    // 1 at 200 gives 0.75 at 100.
    EXPECT_DOUBLE_EQ(envelope.GetEnvelopeValue(100), 0.75);
    selection.SetEndPos(1200);
    selection.EndExternChange();
    EXPECT_EQ(told(), "a2 d3 c2 ") << "points beyond the edge come back";
    EXPECT_EQ(envelope.GetCountNew(), 3);
}

TEST_F(Envelope, StaysAsItIsWhileTheViewChanges) {
    for (TDorvTLEnvelopeType type : {etPolyline, etSmoothed}) {
        selection.ClearEnvelope();
        TDorvEnvelope3& envelope = make(type, hill);
        // Compared exactly: the points must not be computed back from rounded pixels. In the first
        // view the selection is not visible at all.
        for (double end : {10.0, 1000.0, 333.3, 1000.0}) {
            scale.SetViewRange(end / 3, end);
            picture();
            EXPECT_EQ(pointsOf(envelope), hill);
        }
    }
}

TEST_F(Envelope, SmoothsCorners) {
    TDorvEnvelope3& envelope = make(etSmoothed, {{0, 0}, {500, 1}, {1000, 0.5}});
    for (double end : {1000.0, 100.0}) {
        scale.SetViewRange(0, end);
        EXPECT_EQ(envelope.corners().size(), 34);
        // Rounding the corner keeps the curve below the peak of 1, and the result must be the same
        // at both zooms.
        EXPECT_NEAR(envelope.GetEnvelopeValue(500), 0.906, 0.001);
        EXPECT_DOUBLE_EQ(envelope.GetEnvelopeValue(125), 0.25) << "outside the corner it is a line";
        EXPECT_EQ(envelope.GetEnvelopeValue(1000), 0.5);
        // Outside its times the curve keeps the value of the nearer end.
        EXPECT_EQ(envelope.GetEnvelopeValue(2000), 0.5);
        EXPECT_EQ(envelope.GetEnvelopeValue(-1), 0);
    }
    const auto read = [&](double time) { return envelope.GetEnvelopeValue(time); };
    std::vector<double> values;
    // The times go forward across the corner, jump back and leave the range. Between StartReadEnv
    // and EndReadEnv they must give the same values as single reads, also after a jump back.
    const double times[] = {0, 100, 100.5, 490, 510, 900, 300, 1200, 20};
    for (double time : times) values.push_back(read(time));
    envelope.StartReadEnv();
    for (std::size_t index = 0; index < values.size(); ++index) EXPECT_EQ(read(times[index]), values[index]);
    envelope.EndReadEnv();
}

TEST_F(Envelope, KeepsPointsInOrder) {
    TDorvEnvelope3& envelope = make(etPolyline, hill);
    // SetValueX cannot pass a neighbour, so the point stops 1 after it. SetValue below can: from
    // index 1 the point goes to 800, behind the one at 600, and the two change places.
    envelope.SetValueX(1, 0);
    EXPECT_EQ(envelope.GetValueX(1), 1) << "not the time of its neighbour";
    EXPECT_EQ(envelope.AddPoint(600, 0.5), 2);
    envelope.SetValue(1, {800, 0.25});
    EXPECT_EQ(pointsOf(envelope), (Points{{0, 0}, {600, 0.5}, {800, 0.25}, {1000, 0}}));
    // The result is the first point that is not earlier than the time, or the number of points if
    // there is none.
    for (auto [time, index] : {std::pair{-1.0, 0}, {600.0, 1}, {601.0, 2}, {1000.1, 4}})
        EXPECT_EQ(envelope.FindIndex(time), index);
    // From 0 to 0.5 within 600 the line reaches 1 at 1200, while reading the envelope stops at its
    // last point.
    EXPECT_EQ(envelope.LineValueBetweenPoint(0, 1, 1200), 1) << "the line goes on";
    EXPECT_EQ(envelope.GetEnvelopeValue(1200), 0);

    constexpr double nan = std::numeric_limits<double>::quiet_NaN();
    // Times that are not numbers and indexes out of range are ignored: adding returns -1, reading
    // returns 0 and the points stay.
    EXPECT_EQ(envelope.AddPoint(nan, 0), -1);
    envelope.SetValueX(0, nan);
    envelope.SetValueY(9, 1);
    envelope.DeletePoint(-1);
    EXPECT_EQ(envelope.GetCountNew(), 4);
    EXPECT_EQ(envelope.GetValueY(4), 0);

    // A ramp has only its two ends, so the points between are dropped and none can be added until
    // the type changes.
    envelope.SetType(etRamp);
    EXPECT_EQ(pointsOf(envelope), (Points{{0, 0}, {1000, 0}}));
    EXPECT_EQ(envelope.AddPoint(500, 1), -1);
    envelope.SetType(etPolyline);
    EXPECT_EQ(envelope.AddPoint(500, 1), 1);
    envelope.SetMinY(10);
    envelope.SetMaxY(20);
    // The ends go to the middle of the range, (10 + 20) / 2 = 15.
    envelope.Clear();
    EXPECT_EQ(pointsOf(envelope), (Points{{0, 15}, {1000, 15}}));
}

TEST_F(Envelope, MapsValuesToItsArea) {
    TDorvEnvelope3& envelope = make(etPolyline, hill);
    // QRect::bottom() would be one pixel less than this.
    const int bottom = envelope.Rect().y() + envelope.Rect().height();
    // The limits are distances from the bottom: 0 lies 5 above it and 1 lies 45 above, so 0.25 is
    // at 5 + 0.25 * 40 = 15.
    envelope.SetBounds(true, 45, 5);
    EXPECT_EQ(envelope.EnvelopeToPoint(0.25), bottom - 15);
    EXPECT_EQ(envelope.PointToEnvelope(bottom - 35), 0.75);
    // Half the range now fills the same 40 pixels, so 0.25 takes 20 of them.
    envelope.SetMaxY(0.5);
    EXPECT_EQ(envelope.EnvelopeLenToPointLen(0.25), 20);
    EXPECT_EQ(envelope.PointLenToEnvelopeLen(20), 0.25);
    // Minimum and maximum are equal, and a division by their difference has to be avoided.
    envelope.SetMaxY(0);
    EXPECT_EQ(envelope.EnvelopeToPoint(7), bottom - 5) << "an empty range";
}

TEST_F(Envelope, TheMouseAddsAndDragsPoints) {
    TDorvEnvelope3& envelope = make(etPolyline, hill);
    record();
    const QPoint segment = at(envelope, 200, 0.5);
    const int bottom = at(envelope, 0, 0).y();

    mouse->press(segment, Qt::ControlModifier);
    EXPECT_EQ(told(), "a1 ");
    ASSERT_EQ(envelope.GetCountNew(), 4);
    // One pixel is one unit of time here, so 20 pixels take the point from 200 to 220. Up to 10
    // pixels below the area the point is held at 0; with 11, further down, it is deleted.
    mouse->move({segment.x() + 20, bottom + 10});
    EXPECT_EQ(envelope.GetValue(1), (TDorvPoint{220, 0})) << "it stays at the edge";
    mouse->move({segment.x() + 400, bottom});
    EXPECT_EQ(envelope.GetValueX(1), 399) << "it stays before its neighbour";
    mouse->release({segment.x(), bottom});
    // The moves in between are not reported, only the result on release.
    EXPECT_EQ(told(), "c1 ");

    mouse->press({segment.x(), bottom});
    mouse->move({segment.x(), bottom + 11});
    EXPECT_EQ(told(), "d1 ");
    mouse->move({segment.x(), bottom - 20});
    mouse->release({segment.x(), bottom - 20});
    EXPECT_EQ(told(), "") << "the drag has ended";
    EXPECT_EQ(pointsOf(envelope), hill);

    // An end keeps its time.
    const QPoint first = at(envelope, 0, 0);
    // Far above the area an inner point would be deleted, but the ends belong to the envelope and
    // are only held at the maximum.
    mouse->drag({first, {first.x() + 50, -40}});
    EXPECT_EQ(envelope.GetValue(0), (TDorvPoint{0, 1}));
    EXPECT_EQ(told(), "c0 ");
}

TEST_F(Envelope, TheMouseDragsSegmentsUpAndDown) {
    TDorvEnvelope3& envelope = make(etPolyline, {{0, 0.25}, {400, 0.75}, {1000, 0.5}});
    record();
    const QPoint segment = at(envelope, 200, 0.5);
    mouse->click(segment);
    EXPECT_EQ(told(), "") << "pressed only";
    // Both ends of the segment rise by the same amount until one meets the limit: 0.75 can go up
    // by 0.25, so 0.25 becomes 0.5. The way to the side is ignored.
    mouse->drag({segment, {segment.x() + 100, -50}});
    EXPECT_DOUBLE_EQ(envelope.GetValueY(0), 0.5);
    EXPECT_DOUBLE_EQ(envelope.GetValueY(1), 1);
    EXPECT_EQ(told(), "c0 c1 ");

    selection.ClearEnvelope();
    TDorvEnvelope3& level = make(etConstant, {{0, 0.5}, {1000, 0.5}});
    mouse->drag({at(level, 500, 0.5), at(level, 500, -0.1)});
    EXPECT_DOUBLE_EQ(level.GetEnvelopeValue(0), 0);
    EXPECT_EQ(level.GetValueY(0), level.GetValueY(1));
}

TEST_F(Envelope, ARampsEndIsFoundAlsoWhenItsStartIsNotInView) {
    TDorvEnvelope3& envelope = make(etRamp, {{0, 0}, {1000, 1}});
    scale.SetMaxPos(2000);
    // The ramp begins at 200, left of the view, and ends at 1200 within it. The index found must
    // still be 1, counted over all points and not over the visible ones.
    scale.SetViewRange(700, 1600);
    EXPECT_EQ(hit(envelope, 1000, 1), TDorvEnvelope3::onPoint);
    EXPECT_EQ(envelope.hitPoint(), 1);
    EXPECT_EQ(hit(envelope, 800, 0.8), TDorvEnvelope3::onLine);
    EXPECT_EQ(hit(envelope, 800, 0.6), TDorvEnvelope3::onNothing);
}

}  // namespace folioport::mediacontrols
