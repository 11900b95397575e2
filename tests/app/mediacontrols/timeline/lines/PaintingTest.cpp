/*
 * Checks what a timeline paints by reading single pixels from a grab of its container, and checks
 * how little it paints by counting OnBeginDraw events. Tests set drawings back to 0 before the
 * step they measure, so 0 afterwards means that no item was rendered anew and that moving cursors
 * or frames were laid over kept pictures. The cases cover markers and cursors, playback, dragged
 * frames, updates that hold painting back, and material dragged in from outside.
 */
#include <QDropEvent>
#include <QMimeData>

#include "tests/app/mediacontrols/timeline/lines/TimelineWindow.h"

namespace folioport::mediacontrols {

class TimelinePainting : public testing::Test, public TimelineWindow {
protected:
    // The line below is added before this body runs, so the handler is set after the first line
    // exists.
    TimelinePainting() {
        scale.SetCursorStyle(0);
        timeline.OnBeginDraw = [this](QWidget*, TDorvDrawItem3*, QPainter&, const QRect&, bool&) { ++drawings; };
    }

    /// Whether a line of the colour goes through the ground below all lines.
    bool hasLineAt(int x, const QColor& color) { return lines().pixel(timeline.HeadWidth() + x, 400) == color.rgb(); }
    QImage lines() { return timeline.Container().grab().toImage(); }
    const ParentQueries& colors() const { return *timeline.Container().Param().Parent; }

    TDorvLine3* line = timeline.AddLine();
    int drawings = 0;
};

TEST_F(TimelinePainting, MarkersAndCursorsCrossAllLines) {
    scale.SetSelectPos(50);
    scale.Markers().AddMarker(100)->SetFullDraw(true);
    scale.Markers().AddMarker(200)->SetFullDraw(true);
    // This marker has no full draw, so the ground at 300 keeps its colour.
    scale.Markers().AddMarker(300);
    EXPECT_TRUE(hasLineAt(50, colors().cursorColor()));
    EXPECT_TRUE(hasLineAt(100, colors().markerColor(0)));
    EXPECT_TRUE(hasLineAt(200, colors().markerColor(1)));
    EXPECT_TRUE(hasLineAt(300, colors().shadeColor()));

    // Nothing but the playback cursor moves.
    drawings = 0;
    timeline.BeginMoveCursor();
    timeline.DrawMoveCursor(400);
    timeline.DrawMoveCursor(500);
    // The cursor left 400, so the ground there must be restored. The full markers are not shown
    // during playback either, as the check at 100 tells.
    EXPECT_TRUE(hasLineAt(400, colors().shadeColor()));
    EXPECT_TRUE(hasLineAt(500, colors().moveCursorColor()));
    EXPECT_TRUE(hasLineAt(100, colors().shadeColor()));
    EXPECT_EQ(drawings, 0);
    // Pages are turned.
    scale.SetViewRange(0, 450);
    // 460 lies behind the view's end, so the view turns to 450 to 900. At two pixels for each unit
    // the cursor stands at (460 - 450) * 2 = 20.
    timeline.DrawMoveCursor(460);
    EXPECT_EQ(scale.StartView(), 450);
    EXPECT_TRUE(hasLineAt(20, colors().moveCursorColor()));
    EXPECT_GT(drawings, 0);
    timeline.EndMoveCursor();
    scale.ZoomFull();
    EXPECT_TRUE(hasLineAt(100, colors().markerColor(0)));
    EXPECT_TRUE(hasLineAt(460, colors().shadeColor()));
}

TEST_F(TimelinePainting, LinesMoveDuringPlayback) {
    for (int number = 0; number < 20; ++number) timeline.AddLine();
    addSelection(line, 100, 200);
    const QImage before = lines();
    timeline.BeginMoveCursor();
    // The cursor stands far to the right of the 300 pixels compared below, so it cannot account
    // for their difference.
    timeline.DrawMoveCursor(800);
    timeline.Container().scrollBy(100);
    QApplication::processEvents();
    EXPECT_NE(lines().copy({0, 0, 300, 100}), before.copy({0, 0, 300, 100}));
    timeline.EndMoveCursor();
}

TEST_F(TimelinePainting, PlaybackMayBeginInTheRuler) {
    // The ruler starts and ends playback for the timeline as well. After its end a further
    // position is ignored, and the last one stays 400.
    scale.BeginMoveCursor();
    timeline.DrawMoveCursor(400);
    EXPECT_TRUE(hasLineAt(400, colors().moveCursorColor()));
    scale.EndMoveCursor();
    timeline.DrawMoveCursor(500);
    EXPECT_EQ(timeline.GetMoveCursorPos(), 400);
}

TEST_F(TimelinePainting, AFrameThatIsDraggedRendersNothing) {
    addSelection(line, 100, 200);
    mouse->press(at(line, 150));
    mouse->move(at(line, 250));
    // Paints what the start of the drag still needs, so that the count below covers the second
    // move alone.
    lines();
    drawings = 0;
    mouse->move(at(line, 350));
    const int edge = line->TopSelectionOffset();
    const QImage picture = lines();
    const QRgb frame = colors().moveRectColor().rgb();
    EXPECT_EQ(drawings, 0);
    // The clip was taken at 150 and is now at 350, so its frame covers 300 to 400: 310 lies on its
    // upper edge and 410 outside.
    EXPECT_EQ(picture.pixel(timeline.HeadWidth() + 310, edge), frame);
    EXPECT_NE(picture.pixel(timeline.HeadWidth() + 410, edge), frame);
    EXPECT_TRUE(hasLineAt(300, colors().fullLineColor()));
    // The right line stands on the last pixel inside the frame, 399.
    EXPECT_TRUE(hasLineAt(399, colors().fullLineColor()));
    mouse->release(at(line, 350));
    EXPECT_TRUE(hasLineAt(300, colors().shadeColor()));
}

TEST_F(TimelinePainting, AnUpdateShowsTheLastPicture) {
    timeline.SetFullCursor(false);
    const QImage before = lines();
    timeline.BeginUpdate();
    timeline.AddLine();
    addSelection(line, 100, 200);
    EXPECT_EQ(lines(), before);
    // An explicit redraw paints the changes although the update has not ended.
    timeline.RedrawLines();
    EXPECT_NE(lines(), before);
    timeline.EndUpdate();
    // This call has no BeginUpdate of its own and must do no harm.
    timeline.EndUpdate();
    timeline.Clear();
    lines();
    scale.SetMaxPos(0);
    EXPECT_FALSE(timeline.grab().isNull()) << "an empty view";
}

TEST_F(TimelinePainting, MaterialFromOutsideIsOfferedAndDropped) {
    std::string events;
    timeline.OnDragOver = [&](QWidget*, QObject*, int x, int y, DragState state, bool& accept) {
        events += state == DragState::enter ? 'e' : state == DragState::leave ? 'l' : 'm';
        // The handler does the work of a host: it lets the timeline find a line for the drop, has
        // the frame drawn there, and accepts if a line was hit.
        TDorvDragDrop3 drop;
        drop.X = x;
        drop.Y = y;
        drop.Duration = 100;
        timeline.CheckDragSelection(drop);
        timeline.DrawDropRect(drop.HitLine, drop.HitStartPos, drop.HitEndPos);
        accept = drop.HitLine;
    };
    timeline.OnDragDrop = [&](QWidget*, QObject*, int, int) { events += 'd'; };
    timeline.OnEndDrag = [&](QWidget*, QObject*, int, int) { events += 'E'; };
    const QMimeData material;
    // The type_identity argument names the event class, since a lambda's template parameter is
    // otherwise awkward to give in a call.
    const auto send = [&]<class Event>(std::type_identity<Event>, int x, int y) {
        Event event(QPoint(timeline.HeadWidth() + x, y), Qt::CopyAction, &material, Qt::LeftButton, {});
        QApplication::sendEvent(&timeline.Container(), &event);
        return event.isAccepted();
    };
    send(std::type_identity<QDragEnterEvent>(), 300, 400);
    // Row 400 is below the line, so nothing is hit and the move is refused. Row 30 is in the line
    // and accepted.
    EXPECT_FALSE(send(std::type_identity<QDragMoveEvent>(), 300, 400));
    EXPECT_TRUE(send(std::type_identity<QDragMoveEvent>(), 300, 30));
    // A frame that began at the pointer would start at 300, so the colour at 260 shows that it
    // also reaches to the left of it.
    EXPECT_EQ(lines().pixel(timeline.HeadWidth() + 260, line->TopSelectionOffset()), colors().moveRectColor().rgb());
    send(std::type_identity<QDropEvent>(), 300, 30);
    // Enter, two moves, drop and end of drag, with no leave before the drop.
    EXPECT_EQ(events, "emmdE");
}

}  // namespace folioport::mediacontrols
