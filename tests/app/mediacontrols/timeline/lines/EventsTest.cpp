/*
 * Checks which events a timeline reports for clicks, double clicks, keys, menus and hints, and in
 * which order, and what it finds at a point. The fixture's handlers write each mouse event and the
 * caption of its item into one string. A test acts, then calls take() to compare and empty that
 * log, so each check covers just what happened since the one before.
 */
#include <QContextMenuEvent>
#include <QHelpEvent>
#include <QToolTip>

#include "tests/app/mediacontrols/timeline/lines/TimelineWindow.h"

namespace folioport::mediacontrols {

class TimelineEventOrder : public testing::Test, public TimelineWindow {
protected:
    TimelineEventOrder() {
        line->SetCaption("line");
        selection->SetCaption("clip");
        const auto item = [](const TDorvDrawItem3* told) { return told ? told->Caption().toStdString() : "nothing"; };
        // Copies the item lambda, a local of the constructor that is gone by the time the handlers
        // run.
        timeline.OnMouseDown = [=, this](QWidget*, Qt::MouseButton, Qt::KeyboardModifiers, int x, int y,
                                         TDorvDrawItem3* told) { tell("down", item(told), x, y); };
        timeline.OnMouseUp = [=, this](QWidget*, Qt::MouseButton, Qt::KeyboardModifiers, int x, int y,
                                       TDorvDrawItem3* told) { tell("up", item(told), x, y); };
        timeline.OnSelectItem = [=, this](QWidget*, TDorvDrawItem3* told) { tell("select", item(told)); };
        timeline.OnDblClick = [=, this](QWidget*, TDorvDrawItem3* told, int param) {
            tell("double", item(told) + std::to_string(param));
        };
    }

    // Each call overwrites the point, and events without coordinates set it to 0, 0. After a click
    // it holds the place of the release.
    void tell(const char* event, const std::string& item, int x = 0, int y = 0) {
        events += std::string(events.empty() ? "" : ", ") + event + " " + item;
        point = {x, y};
    }
    std::string take() { return std::exchange(events, {}); }

    // Must stand before the selection, whose initializer uses it.
    TDorvLine3* line = timeline.AddLine();
    TDorvSelection3* selection = addSelection(line, 100, 200);
    std::string events;
    QPoint point;
};

TEST_F(TimelineEventOrder, APressSelectsAndIsTold) {
    mouse->click(at(line, 150));
    EXPECT_EQ(take(), "select line, select clip, down clip, up clip");
    EXPECT_EQ(point, at(line, 150)) << "in the timeline";
    // The line is still selected from the click before, so no select is told.
    mouse->click(at(line, 300));
    EXPECT_EQ(take(), "down line, up line");
    mouse->click(at(line, 300, 200));
    EXPECT_EQ(take(), "down nothing, up nothing");

    line->SetSelected(false);
    selection->SetSelected(false);
    timeline.Clear();
    line = timeline.AddLine();
    line->SetCaption("other");
    // With this set a press on an unselected line is told but doesn't select it.
    timeline.SetMoveOnlySelectedObject(true);
    mouse->click(inHead(line));
    EXPECT_EQ(take(), "down other, up other");
    EXPECT_FALSE(line->Selected());
}

TEST_F(TimelineEventOrder, ADoubleClickIsNoSecondPress) {
    const struct {
        QPoint point;
        // The digit is the handler's last argument: 1 in the head of a line, 0 elsewhere.
        const char* events;
    } cases[] = {
        {inHead(line), "double line1"}, {at(line, 150), "double clip0"}, {at(line, 300, 200), "double nothing0"}};
    for (const auto& [place, expected] : cases) {
        mouse->doubleClick(place);
        const std::string told = take();
        EXPECT_NE(told.find(expected), std::string::npos) << told;
        // Looks for a second press behind the first. Without a press, npos + 1 wraps to 0 and the
        // search still finds nothing.
        EXPECT_EQ(told.find("down", told.find("down") + 1), std::string::npos) << told;
    }
}

TEST_F(TimelineEventOrder, KeysMenusAndHints) {
    int keys = 0;
    timeline.OnKeyDown = [&](QWidget*, QKeyEvent*) { ++keys; };
    // Asked before OnKeyDown: accepting A ends the matter there, while B is passed on.
    timeline.OnWMChar = [&](QWidget*, QKeyEvent* event) { event->setAccepted(event->key() == Qt::Key_A); };
    QTest::keyClick(&timeline.Container(), Qt::Key_A);
    EXPECT_EQ(keys, 0);
    QTest::keyClick(&timeline.Container(), Qt::Key_B);
    EXPECT_EQ(keys, 1);

    QPoint menu;
    timeline.OnContextPopup = [&](QWidget* sender, QPoint& place) {
        EXPECT_EQ(sender, &timeline.Container());
        menu = place;
    };
    const QPoint inside(300, 20);
    for (const auto reason : {QContextMenuEvent::Mouse, QContextMenuEvent::Keyboard}) {
        QContextMenuEvent event(reason, inside, timeline.Container().mapToGlobal(inside));
        QApplication::sendEvent(&timeline.Container(), &event);
        // A mouse menu gets its place in the timeline's coordinates, hence the container's offset.
        // A menu from the keyboard has no place and gets -1, -1.
        EXPECT_EQ(menu, reason == QContextMenuEvent::Mouse ? inside + timeline.Container().pos() : QPoint(-1, -1));
    }

    selection->Hint = "hint";
    // at() counts from the timeline's corner, but the event goes straight to the container, so its
    // offset is taken off.
    const QPoint over = at(line, 150) - timeline.Container().pos();
    QHelpEvent hover(QEvent::ToolTip, over, timeline.Container().mapToGlobal(over));
    QApplication::sendEvent(&timeline.Container(), &hover);
    EXPECT_EQ(QToolTip::text(), "hint");
    QToolTip::hideText();
}

TEST_F(TimelineEventOrder, ListsEverythingAtAPoint) {
    addSelection(line, 150, 250);
    TDorvEnvelope3* envelope = selection->AddEnvelope(etConstant, 0.5, 0.5);
    selection->SetSelected(true);
    const QRect rect = selection->GetItemRect();
    // 70 pixels behind the start at 100 is 170, which the selection from 150 to 250 covers too.
    // The height is taken from the envelope, so that its line is hit as well.
    const QPoint place(rect.x() + 70, rect.y() + static_cast<int>(envelope->EnvelopeToPoint(0.5)));
    std::vector<TimelineObject::Kind> kinds;
    for (const TimelineObject& object : timeline.GetObjectsListByCoordinate(place.x(), place.y()))
        kinds.push_back(object.kind);
    EXPECT_EQ(kinds, (std::vector{TimelineObject::line, TimelineObject::selection, TimelineObject::envelopeLine,
                                  TimelineObject::selection}));
    EXPECT_EQ(timeline.GetObjectByCoordinate(place.x(), place.y()), selection);
    // Far below the single line nothing is hit, and the list is empty.
    EXPECT_TRUE(timeline.GetObjectsListByCoordinate(300, 450).empty());
}

}  // namespace folioport::mediacontrols
