/*
 * Plays whole mouse gestures against a timeline and checks where selections, lines, heights and
 * the ruler's thumb end up. A gesture is a press, some moves and a release; handlers may watch,
 * refuse or interrupt it at each stage, or delete what it works on. Most places are pixels that
 * equal units on the ruler, so a selection's expected times can be worked out from the pointer's
 * path. Two lines, one above the other, serve as source and target.
 */
#include <QCursor>
#include <QMenu>
#include <QWheelEvent>

#include "app/mediacontrols/timeline/lines/line/LinePlacement.h"
#include "tests/app/mediacontrols/timeline/lines/TimelineWindow.h"

namespace folioport::mediacontrols {

class TimelineGestures : public testing::Test, public TimelineWindow {
protected:
    TDorvLine3* line = timeline.AddLine();
    TDorvLine3* other = timeline.AddLine();
};

// The grip at 120 is 20 behind the start, so a drop at 320 puts the start at 300. The length of
// 40.7 isn't rounded to a whole unit, and the height follows the new line's 100 pixels less its
// two offsets.
TEST_F(TimelineGestures, ASelectionKeepsItsLengthOnTheWayToATallerLine) {
    timeline.AlignInterval = 5;
    other->SetHeight(100);
    TDorvSelection3* selection = addSelection(line, 100, 140.7);
    std::vector<TDorvLine3*> oldLines;
    timeline.OnEndSelDrag = [&](QWidget* sender, TDorvLine3* target, TDorvSelection3* moved, TDorvLine3* oldLine) {
        EXPECT_EQ(sender, &timeline);
        EXPECT_EQ(target, other);
        EXPECT_EQ(moved, selection);
        oldLines.push_back(oldLine);
    };
    mouse->drag({at(line, 120), at(other, 320)});
    // The handler runs once for the whole drag and gets the line the selection came from.
    EXPECT_EQ(oldLines, std::vector({line}));
    EXPECT_EQ(selection->OwnerItem, other);
    EXPECT_DOUBLE_EQ(selection->StartPos(), 300);
    EXPECT_DOUBLE_EQ(selection->length(), 40.7);
    EXPECT_EQ(selection->Height(), 100 - other->TopSelectionOffset() - other->BottomSelectionOffset());
    EXPECT_EQ(timeline.GetSelectSelection(), selection);
    EXPECT_EQ(timeline.GetActivedLine(), other);
}

TEST_F(TimelineGestures, ADropMakesWayForOneNeighbour) {
    addSelection(line, 100, 200);
    double start = 150, end = 250;
    // 150 to 250 overlaps the neighbour that ends at 200, so both times are moved on by 50. They
    // are passed by reference and hold the corrected place afterwards.
    EXPECT_TRUE(timeline.CheckDragSelection(start, end, line, 0));
    EXPECT_EQ(Times(start, end), Times(200, 300));
    addSelection(line, 250, 350);
    // The gap from 200 to 250 is too short for a length of 100. The arguments are set anew because
    // the call above changed them.
    EXPECT_FALSE(timeline.CheckDragSelection(start = 150, end = 250, line, 0));

    TDorvSelection3* selection = addSelection(other, 400, 500);
    int drops = 0;
    timeline.OnEndSelDrag = [&](auto...) { ++drops; };
    // The grip is 50 behind the start, so this asks for 150 to 250, the place refused above. The
    // selection goes back to its own line and times, and no drop is told.
    mouse->drag({at(other, 450), at(line, 200)});
    EXPECT_EQ(drops, 0);
    EXPECT_EQ(times(selection), Times(400, 500));
    EXPECT_EQ(selection->OwnerItem, other);
}

TEST_F(TimelineGestures, MaterialFromOutsideIsShiftedIntoTheRange) {
    scale.SetMaxPos(9000);
    TDorvDragDrop3 drop;
    // The longer range changes the scale, so the ruler has to convert the position to a pixel.
    const QPoint point = at(line, scale.PosToPixel(100, false));
    drop.X = point.x();
    drop.Y = point.y();
    drop.Duration = 1000;
    timeline.CheckDragSelection(drop);
    EXPECT_EQ(drop.HitLine, line);
    // Although the pointer is at 100, the material starts at 0: it is moved as a whole and keeps
    // its duration of 1000, rather than being cut at the edge.
    EXPECT_EQ(Times(drop.HitStartPos, drop.HitEndPos), Times(0, 1000));
    EXPECT_EQ(drop.Y, point.y());
}

TEST_F(TimelineGestures, AnInsertedSelectionChangesPlacesWithItsNeighbours) {
    timeline.SetSuperposition(spInsertAndMove);
    TDorvSelection3* a = addSelection(line, 0, 100);
    TDorvSelection3* b = addSelection(line, 100, 200);
    TDorvSelection3* c = addSelection(line, 200, 300);
    // Moves a from 0 to 200. Its neighbours each close up by its length of 100, so the line has no
    // gap, and the drag back restores the first order.
    mouse->drag({at(line, 50), at(line, 250)});
    EXPECT_EQ(times(b), Times(0, 100));
    EXPECT_EQ(times(c), Times(100, 200));
    EXPECT_EQ(times(a), Times(200, 300));
    mouse->drag({at(line, 250), at(line, 50)});
    EXPECT_EQ(times(a), Times(0, 100));
    EXPECT_EQ(times(c), Times(200, 300));
}

// A trimmed edge goes to the pointer itself and not by the distance moved: with Alt, a press at
// 201 and a release at 103 give 103. Without Alt, 103 is 3 away from the neighbour's end at 100
// and snaps to it, while 105 is 5 away, no longer within the interval, and stays.
TEST_F(TimelineGestures, TrimmedEdgesSnapUnlessAltIsHeld) {
    timeline.AlignInterval = 5;
    addSelection(other, 0, 100);
    TDorvSelection3* selection = addSelection(line, 200, 300);
    const struct {
        int to;
        Qt::KeyboardModifiers modifiers;
        double start;
    } cases[] = {{103, {}, 100}, {105, {}, 105}, {103, Qt::AltModifier, 103}};
    for (const auto& [to, modifiers, start] : cases) {
        // Undoes the trim of the case before, so that each one starts from 200 to 300.
        selection->SetStartPos(200);
        mouse->press(at(line, 201), modifiers);
        mouse->move(at(line, to), modifiers);
        mouse->release(at(line, to), modifiers);
        EXPECT_EQ(times(selection), Times(start, 300)) << to;
    }
}

TEST_F(TimelineGestures, AWholeSelectionSnapsItsLeadingEdgeFirst) {
    timeline.AlignInterval = 5;
    addSelection(other, 200, 243)->AcceptSnapClass = 2;
    scale.Markers().AddMarker(400);
    scale.Markers().AddMarker(500)->SetVisible(false);
    scale.SetSelectPos(600);
    TDorvSelection3* selection = addSelection(line, 0, 0);
    // The selection is 40 long. Moving right from 100 by 102 gives 202 to 242, and the end leads;
    // moving left from 300 by 98 gives the same place, but the start leads and snaps to 200. Class
    // 1 doesn't match the neighbour's 2, so 202 stays. Class 0 snaps to the marker at 400 and
    // class -1 doesn't. The hidden marker at 500 is passed over, and the cursor at 600 counts just
    // when aligning to it is on.
    const struct {
        double from;
        int by;
        int snapClass;
        bool alignsToCursor;
        double start;
    } cases[] = {
        {100, 102, 2, false, 203},  // 242 is near 243, and 202 near 200
        {300, -98, 2, false, 200}, {100, 102, 1, false, 202}, {300, 102, 0, false, 400}, {300, 102, -1, false, 402},
        {300, 202, 0, false, 502}, {300, 302, 0, false, 602}, {300, 302, 0, true, 600},
    };
    for (const auto& [from, by, snapClass, alignsToCursor, start] : cases) {
        selection->SetPos(from, from + 40);
        selection->MoveSnapClass = snapClass;
        timeline.SetAlignToCursor(alignsToCursor);
        // The middle of the selection, so that the press takes the whole of it and not an edge.
        const int grip = static_cast<int>(from) + 20;
        mouse->drag({at(line, grip), at(line, grip + by)});
        EXPECT_EQ(times(selection), Times(start, start + 40)) << from << " by " << by;
    }
}

TEST_F(TimelineGestures, TheRulersThumbSnapsToSelectionsButNotToItself) {
    timeline.AlignInterval = 5;
    timeline.SetAlignToCursor(true);
    addSelection(line, 200, 300);
    scale.SetSelectPos(100);
    const auto inRuler = [this](int x) { return scale.pos() + QPoint(x, scale.height() - 5); };
    mouse->press(inRuler(100));
    mouse->move(inRuler(103));
    // 103 is within 5 of the thumb's own old place at 100, yet doesn't snap back to it. The
    // selection's start at 200 does attract it from 203.
    EXPECT_EQ(scale.SelectPos(), 103);
    mouse->move(inRuler(203));
    EXPECT_EQ(scale.SelectPos(), 200);
    mouse->release(inRuler(203));
    EXPECT_EQ(scale.SelectPos(), 200);
}

TEST_F(TimelineGestures, APlaceInPixelsPushesNeighboursAside) {
    TDorvSelection3* moved = addSelection(line, 0, 50);
    TDorvSelection3* first = addSelection(line, 100, 200);
    TDorvSelection3* second = addSelection(line, 210, 300);
    const int head = timeline.HeadWidth();
    // Adds the head's width to all places, since MoveSelection() takes pixels that include the
    // head. The moved selection is 50 wide.
    const auto move = [&](int start, bool onlyTries, bool pushesRight, int end) {
        return LinePlacement(*line).MoveSelection(head + start, head + start + 50, onlyTries, pushesRight, moved, head,
                                                  head + end);
    };
    EXPECT_TRUE(move(120, true, true, 900));
    // The first neighbour is 100 long, so ending it at 60 would put its start at -40. As this only
    // tries, no selection has moved.
    EXPECT_FALSE(move(60, true, false, 900)) << "no room on the left";
    EXPECT_EQ(times(moved), Times(0, 50));
    EXPECT_EQ(times(first), Times(100, 200));
    // The moved selection ends at 170, so the first neighbour starts there and ends at 270, which
    // in turn pushes the second to 270.
    EXPECT_TRUE(move(120, false, true, 900));
    EXPECT_EQ(times(moved), Times(120, 170));
    EXPECT_EQ(times(first), Times(170, 270));
    EXPECT_EQ(times(second), Times(270, 360));
    // 880 to 930 would pass the limit of 900, so the place is moved back to 850.
    EXPECT_TRUE(move(880, false, true, 900));
    EXPECT_EQ(times(moved), Times(850, 900));
}

TEST_F(TimelineGestures, ATrimEndsOnAWholeUnitOutsideOfNeighboursAndFades) {
    std::vector<std::pair<TDorvTLSelChanging, Times>> reports;
    timeline.OnSelectionChange = [&](QWidget*, TDorvTLSelChanging kind, TDorvLine3*, TDorvSelection3*, double start,
                                     double end, double, double) {
        reports.push_back({kind, {start, end}});
    };
    addSelection(line, 0, 50.5);
    TDorvSelection3* selection = addSelection(line, 100.7, 200);
    // Both ways of showing the change must end at the same times, with one report for each drag:
    // four in all.
    for (const bool drawsFrame : {true, false}) {
        timeline.SetDrawMoveRectIfSelectChange(drawsFrame);
        // The pointer goes to 20, but the start stops at the neighbour's end, 50.5.
        mouse->drag({at(line, 102), at(line, 20)});
        EXPECT_EQ(times(selection), Times(50.5, 200));
        selection->SetFadeIn(2);
        selection->SetFadeOut(3);
        // The fades need 2 + 3 units, so the end can't come nearer to the start at 50.5 than 55.5.
        mouse->drag({at(line, 199), at(line, 0)});
        EXPECT_EQ(times(selection), Times(50.5, 55.5));
        selection->SetFadeIn(0);
        selection->SetPos(100.7, 200);
    }
    ASSERT_EQ(reports.size(), 4U);
    EXPECT_EQ(reports[0], std::pair(selStart, Times(50.5, 200)));
    EXPECT_EQ(reports[1], std::pair(selEnd, Times(50.5, 55.5)));
}

TEST_F(TimelineGestures, ARefusedDragLeavesNothingBehind) {
    TDorvSelection3* selection = addSelection(line, 100, 200);
    timeline.OnStartSelDrag = [](QWidget*, TDorvLine3*, TDorvSelection3*, bool& accept) { accept = false; };
    mouse->drag({at(line, 150), at(line, 300), at(other, 400)});
    EXPECT_EQ(times(selection), Times(100, 200));
    // The hover cursors show that no drag is still under way: a sizing cursor at the edge, an open
    // hand inside.
    mouse->move(at(line, 101));
    EXPECT_EQ(timeline.Container().cursor().shape(), Qt::SizeHorCursor);
    mouse->move(at(line, 150));
    EXPECT_EQ(timeline.Container().cursor().shape(), Qt::OpenHandCursor);
}

TEST_F(TimelineGestures, EveryGestureEnds) {
    TDorvSelection3* selection = addSelection(line, 100, 200);
    // Ways to cut a gesture short: the button is released while updates are held back, or the
    // timeline is hidden, disabled or covered by a menu.
    const std::function<void()> ends[] = {
        [&] {
            timeline.BeginUpdate();
            mouse->release(at(line, 400));
            timeline.EndUpdate();
        },
        [&] {
            timeline.hide();
            mouse->release(at(line, 400));
            timeline.show();
        },
        [&] {
            timeline.setEnabled(false);
            mouse->release(at(line, 400));
            timeline.setEnabled(true);
        },
        [&] {
            QMenu menu;
            menu.addAction("action");
            menu.popup(timeline.mapToGlobal(at(line, 400)));
            mouse->release(at(line, 400));
            menu.close();
        },
    };
    for (const auto& end : ends)
        for (const int grip : {150, 101}) {
            mouse->press(at(line, grip));
            mouse->move(at(line, 400));
            end();
            // Without a gesture these moves must change nothing. One that had survived would carry
            // the selection along or to the other line.
            mouse->move(at(line, 500));
            mouse->move(at(other, 600));
            EXPECT_EQ(times(selection), Times(100, 200));
            EXPECT_EQ(selection->OwnerItem, line);
        }
    // An ordinary drag still works after all the interruptions.
    mouse->drag({at(line, 150), at(line, 250)});
    EXPECT_EQ(times(selection), Times(200, 300));
}

TEST_F(TimelineGestures, LinesLandWhereTheBarStands) {
    TDorvLineGroup3* group = timeline.AddGroup();
    timeline.AddLine(group);
    timeline.AddLine(group);
    TDorvLine3* last = timeline.AddLine();
    // Hides the group's two lines and leaves its header of 20 pixels, which the heights below
    // count on.
    group->ExpandCollapse(false);
    // Looks for the drop bar in a picture of the container: the pixel rows just above and at the
    // given height must both have its colour.
    const auto barAt = [this](int y) {
        const QImage picture = timeline.Container().grab().toImage();
        const QRgb bar = timeline.Container().Param().Parent->moveRectColor().rgb();
        return picture.pixel(700, y - 1) == bar && picture.pixel(700, y) == bar;
    };
    std::vector<std::pair<TDorvLineGroup3*, int>> moves;
    timeline.OnEndLineDrag = [&](QWidget*, TDorvLine3*, TDorvLineGroup3* oldGroup, int index) {
        moves.push_back({oldGroup, index});
    };
    // Over three items in one move.
    mouse->press(inHead(line));
    mouse->move(inHead(last));
    EXPECT_TRUE(barAt(top(last) + 60));
    mouse->release(inHead(last));
    // Before it now stand the other line, the header, the group's two hidden lines and the last
    // line, which makes five. Its top counts just what is visible: 60 + 20 + 60.
    EXPECT_EQ(line->GlobalIndex(), 5);
    EXPECT_EQ(top(line), 60 + 20 + 60);

    mouse->press(inHead(line));
    mouse->move(inHead(group));
    EXPECT_TRUE(barAt(top(group) + 20));
    EXPECT_TRUE(group->HeaderSelected());
    mouse->release(inHead(group));
    EXPECT_EQ(line->Group(), group);
    // Dropped on the header of a collapsed group, the line goes behind the two that are in it.
    EXPECT_EQ(line->GetIndexInGroup(), 2);
    EXPECT_FALSE(group->HeaderSelected());
    // Each report holds the group and index that the line had before the move; 4 matches the four
    // lines above it, without the header.
    EXPECT_EQ(moves, (std::vector<std::pair<TDorvLineGroup3*, int>>{{nullptr, 0}, {nullptr, 4}}));
}

TEST_F(TimelineGestures, ADragBelowTheLinesScrollsThem) {
    for (int i = 0; i < 10; ++i) timeline.AddLine();
    const TDorvLineContainer3& lines = timeline.Container();
    const QPoint below(20, lines.y() + lines.height() + 5);
    mouse->press(inHead(line));
    mouse->move(below);
    // The pointer rests here, so the scrolling has to go on without further moves until the end is
    // reached.
    EXPECT_TRUE(QTest::qWaitFor([&] { return lines.ScrollPos() == lines.overflow(); }));
    mouse->release(below);
    // The last of the 12 lines.
    EXPECT_EQ(line->Index(), 11);
}

TEST_F(TimelineGestures, HeightsHeadsAndWheel) {
    const int bottom = 60;
    std::vector<int> heights;
    timeline.OnLineResize = [&](QWidget*, TDorvBaseLine3*, int height) { heights.push_back(height); };
    // The height follows the pointer to 100 and back to 90, but just the final one is told. The
    // second drag asks for 3 and stops at 60.
    mouse->drag({at(line, 10, bottom - 2), at(line, 10, 100), at(line, 10, 90)});
    EXPECT_EQ(top(other), 90);
    mouse->drag({at(line, 10, 88), at(line, 10, 3)});
    EXPECT_EQ(top(other), 60);
    EXPECT_EQ(heights, std::vector({90, 60}));

    timeline.SetHeadStyle(lhtAll);
    // The head's edge is pulled far past both sides, and its width stays between 0 and the client
    // width.
    mouse->drag({at(line, -1), at(line, 5000)});
    EXPECT_EQ(timeline.HeadWidth(), timeline.ClientWidth());
    mouse->drag({QPoint(timeline.HeadWidth() - 5, at(line, 0).y()), QPoint(-10, at(line, 0).y())});
    EXPECT_EQ(timeline.HeadWidth(), 0);

    timeline.resize(981, 70);
    QApplication::processEvents();
    const auto wheel = [this](int delta) {
        const QPointF point(300, 10);
        QWheelEvent event(point, point, {}, {0, delta}, {}, {}, Qt::NoScrollPhase, false);
        QApplication::sendEvent(&timeline.Container(), &event);
    };
    // A wheel step is 120 in Qt. The first half scrolls nothing but is remembered, and the second
    // completes the step, which brings the other line to the top.
    wheel(-60);
    EXPECT_EQ(timeline.Container().ScrollPos(), 0);
    wheel(-60);
    EXPECT_EQ(top(other), 0);
    // Two steps back are more than there is to scroll, so the position stops at 0.
    wheel(240);
    EXPECT_EQ(timeline.VScrollBar().Position(), 0);
}

TEST_F(TimelineGestures, HandlersMayDeleteWhatTheyAreToldOf) {
    // The points are worked out before the drag begins, so a handler may delete the lines on the
    // way.
    const auto drag = [&](int grip) { mouse->drag({at(line, grip), at(line, 300), at(other, 350)}); };
    const auto deleteSelection = [&](TDorvSelection3* selection) {
        asLine(selection->OwnerItem)->DeleteSelection(selection->Index());
    };
    addSelection(line, 100, 200);
    timeline.OnStartSelDrag = [&](QWidget*, TDorvLine3*, TDorvSelection3* selection, bool&) {
        deleteSelection(selection);
    };
    drag(150);
    EXPECT_EQ(line->GetSelectionCount(), 0);
    timeline.OnStartSelDrag = nullptr;

    addSelection(line, 100, 200);
    timeline.OnMoveSelDrag = [&](QWidget*, TDorvSelection3* selection, TDorvLine3*, double&, double&, bool&) {
        deleteSelection(selection);
    };
    drag(150);
    // Adds up both lines, as the drag passes over each of them.
    EXPECT_EQ(line->GetSelectionCount() + other->GetSelectionCount(), 0);

    addSelection(line, 100, 200);
    timeline.OnSelectionChanging = [&](QWidget*, TDorvTLSelChanging kind, TDorvLine3*, TDorvSelection3* selection,
                                       double&, double&, double&, double&) {
        // The grip at 101 takes the start edge, so this is the kind of change the drag reports.
        if (kind == selStart) deleteSelection(selection);
    };
    drag(101);
    EXPECT_EQ(line->GetSelectionCount(), 0);
    timeline.OnSelectionChanging = nullptr;

    addSelection(line, 100, 200);
    // Removes the lines as well, so neither of the line pointers may be used from here on.
    timeline.OnSelectItem = [&](QWidget*, TDorvDrawItem3*) { timeline.Clear(); };
    drag(150);
    EXPECT_EQ(timeline.GetItemCount(), 0);
    EXPECT_EQ(timeline.GetSelectSelection(), nullptr);
    EXPECT_EQ(timeline.GetActivedLine(), nullptr);
}

TEST(Timeline, HandlersMayDeleteIt) {
    // Each entry sets one handler that ends the timeline's life at a different stage of a drag.
    // They copy the callback, because the one passed in is a temporary that is gone when the
    // handler runs.
    const std::function<void(TDorvTimeLine3&, const std::function<void()>&)> handlers[] = {
        [](auto& timeline, const auto& end) { timeline.OnTryChangeCursor = [end](auto...) { end(); }; },
        [](auto& timeline, const auto& end) { timeline.OnSelectItem = [end](auto...) { end(); }; },
        [](auto& timeline, const auto& end) { timeline.OnMouseDown = [end](auto...) { end(); }; },
        [](auto& timeline, const auto& end) {
            timeline.OnStartSelDrag = [end](QWidget*, TDorvLine3*, TDorvSelection3*, bool&) { end(); };
        },
        [](auto& timeline, const auto& end) {
            timeline.OnMoveSelDrag = [end](QWidget*, TDorvSelection3*, TDorvLine3*, double&, double&, bool&) { end(); };
        },
        [](auto& timeline, const auto& end) { timeline.OnEndSelDrag = [end](auto...) { end(); }; },
        [](auto& timeline, const auto& end) { timeline.OnMouseUp = [end](auto...) { end(); }; },
    };
    int pressedX = 100;  // never twice, which would be a double click
    for (const auto& setHandler : handlers) {
        auto window = std::make_unique<TimelineWindow>();
        TDorvLine3* line = window->timeline.AddLine();
        window->addSelection(line, 100, 200);
        // Worked out before the handler is set, since the line goes with the window. Seven
        // handlers give starts from 110 to 170, all inside the selection and away from its edges.
        const QPoint start = window->at(line, pressedX += 10), target = window->at(line, 300);
        setHandler(window->timeline, [&] { window.reset(); });
        if (window) window->mouse->press(start);
        // A handler may have deleted the window in the step before, and the rest of the gesture is
        // then left out.
        if (window) window->mouse->move(target);
        if (window) window->mouse->release(target);
        EXPECT_FALSE(window) << pressedX;
    }
}

}  // namespace folioport::mediacontrols
