/*
 * Moves real windows that share one manager and checks where they come to rest. A window snaps to
 * others and to the screen only after it has been still for a while, so the tests move it, wait in
 * rest() and then read its position. Windows that stick to a leader are different: they go along
 * at once, during its move. Further tests delete windows in the middle of such a move and switch
 * the snapping off in several ways.
 */
#include <QApplication>
#include <QTest>
#include <memory>

#include <gtest/gtest.h>

#include "app/mediacontrols/magnetic/TDorvMagnetic.h"
#include "app/mediacontrols/magnetic/TDorvMagneticManager.h"

namespace folioport::mediacontrols {
namespace {

/// Three windows with frames of 100 by 100 pixels, far from each other.
class MagneticWindows : public testing::Test {
protected:
    MagneticWindows() {
        for (int index = 0; index < 3; ++index) {
            auto& window = windows[index] = std::make_unique<QWidget>();
            magnets[index] = new TDorvMagnetic(window.get());
            magnets[index]->SetMagneticManager(&manager);
            window->show();
            EXPECT_TRUE(QTest::qWaitForWindowExposed(window.get()));
            // The size of the frame is known only once the window is on the screen. Subtracting it
            // makes the outer size 100 by 100, which the expected positions rely on.
            const QSize frame = window->frameGeometry().size() - window->size();
            window->resize(QSize(100, 100) - frame);
            // The places are (100, 100), (300, 300) and (500, 500), too far apart to snap to each
            // other.
            window->move(100 + 200 * index, 100 + 200 * index);
        }
        rest();
    }

    /// Until windows that were moved have settled.
    static void rest() {
        // Must be longer than the time a window needs to count as resting; after 50 ms it has not
        // snapped yet.
        QTest::qWait(200);
        QApplication::processEvents();
    }
    QPoint place(int index) const { return windows[index]->pos(); }
    void moveAndRest(int index, QPoint point) {
        windows[index]->move(point);
        rest();
    }
    /// The second and the third stick to the right of the first, one after another.
    void line() {
        moveAndRest(1, {205, 105});
        moveAndRest(2, {310, 95});
        ASSERT_EQ(place(1), QPoint(200, 100));
        ASSERT_EQ(place(2), QPoint(300, 100));
    }

    // Declared before the windows, so that it is destroyed after them: their magnets are
    // registered with it.
    TDorvMagneticManager manager;
    std::unique_ptr<QWidget> windows[3];
    TDorvMagnetic* magnets[3];
};

TEST_F(MagneticWindows, SnapWhenTheyRest) {
    // The first window ends at x = 200, so 214 is 14 away and snaps, while 215 further down is 15
    // away and stays.
    windows[1]->move(214, 140);
    QTest::qWait(50);
    EXPECT_EQ(place(1), QPoint(214, 140));
    rest();
    EXPECT_EQ(place(1), QPoint(200, 140));
    moveAndRest(1, {215, 140});
    EXPECT_EQ(place(1), QPoint(215, 140));
    moveAndRest(1, {7, 500});
    EXPECT_EQ(place(1), QPoint(0, 500));

    moveAndRest(1, {300, 140});
    // The frame becomes 650 high and ends at 140 + 650 = 790. That is 10 from the screen's edge at
    // 800, so resting stretches it to 660.
    windows[1]->resize(windows[1]->size() + QSize(0, 550));
    rest();
    EXPECT_EQ(windows[1]->frameGeometry(), QRect(300, 140, 100, 660));
    // The bottom is now at 795, close enough to snap, but the maximum height does not allow the 5
    // missing pixels.
    windows[1]->setMaximumHeight(windows[1]->height() - 5);
    rest();
    EXPECT_EQ(windows[1]->frameGeometry(), QRect(300, 140, 100, 655));
}

TEST_F(MagneticWindows, FollowTheirLeader) {
    line();
    magnets[0]->SetFollowMe(true);
    for (int step = 1; step <= 4; ++step) {
        // There is no waiting inside the loop: the followers must be in place as soon as move()
        // returns.
        windows[0]->move(100 + 10 * step, 100 + 30 * step / 4);
        EXPECT_EQ(place(1) - place(0), QPoint(100, 0));
        EXPECT_EQ(place(2) - place(0), QPoint(200, 0));
    }
    rest();
    EXPECT_EQ(place(2), QPoint(340, 130));
    // The group is 300 wide and ends at 790. Its last window snaps to 800 and the whole group
    // shifts by 10.
    moveAndRest(0, {490, 130});  // the last one reaches the edge of the next screen's neighbour
    EXPECT_EQ(place(0), QPoint(500, 130));
    EXPECT_EQ(place(2), QPoint(700, 130));

    // The third window was tied to the leader only through this one, so it stays behind as well.
    moveAndRest(1, {600, 400});  // who leaves the group, or has no leader, goes alone
    moveAndRest(0, {300, 130});
    EXPECT_EQ(place(1), QPoint(600, 400));
    EXPECT_EQ(place(2), QPoint(700, 130));
}

TEST_F(MagneticWindows, FollowWhenOthersAreDeleted) {
    magnets[0]->SetFollowMe(true);
    moveAndRest(1, {205, 105});
    moveAndRest(2, {95, 205});
    ASSERT_EQ(place(2), QPoint(100, 200));

    // Whichever is taken along first deletes the other.
    struct Deleter : QObject {
        explicit Deleter(std::unique_ptr<QWidget>& window) : window(window) {}
        bool eventFilter(QObject*, QEvent* event) override {
            // The window disappears while the group is being moved, so the manager must not go on
            // with a list that still holds it. Later moves find the pointer empty and do nothing.
            if (event->type() == QEvent::Move) window.reset();
            return false;
        }
        std::unique_ptr<QWidget>& window;
    } deletesFirst(windows[1]), deletesSecond(windows[2]);
    windows[1]->installEventFilter(&deletesSecond);
    windows[2]->installEventFilter(&deletesFirst);
    windows[0]->move(140, 130);
    rest();
    // The order in which followers are moved is left open, so either one may survive.
    const int left = windows[1] ? 1 : 2;
    EXPECT_FALSE(windows[3 - left]);
    EXPECT_EQ(place(left), left == 1 ? QPoint(240, 130) : QPoint(140, 230));
    moveAndRest(0, {100, 100});
    EXPECT_EQ(place(left), left == 1 ? QPoint(200, 100) : QPoint(100, 200));
    // The leader goes too; the remaining window must still snap to the screen.
    windows[0].reset();
    moveAndRest(left, {5, 300});
    EXPECT_EQ(place(left), QPoint(0, 300));
}

TEST_F(MagneticWindows, StayFreeWhenTheyAreSwitchedOff) {
    magnets[0]->SetEnabled(false);
    moveAndRest(1, {205, 105});
    EXPECT_EQ(place(1), QPoint(205, 105));
    magnets[0]->SetEnabled(true);
    manager.SetMagneticWindows(false);
    // A new place is needed, as moving a window to where it already is causes no move event.
    moveAndRest(1, {204, 105});
    EXPECT_EQ(place(1), QPoint(204, 105));
    manager.SetMagneticScreenSide(false);
    moveAndRest(1, {5, 105});
    EXPECT_EQ(place(1), QPoint(5, 105));
    TDorvMagneticManager second;
    // Magnets of different managers do not attract each other, even with snapping to windows
    // switched on again.
    magnets[1]->SetMagneticManager(&second);
    manager.SetMagneticWindows(true);
    moveAndRest(1, {205, 105});
    EXPECT_EQ(place(1), QPoint(205, 105));
    // A magnet without a window and a null window only have to be tolerated; nothing is checked
    // afterwards.
    TDorvMagnetic nowhere(nullptr);
    nowhere.SetMagneticManager(&manager);
    manager.ExitSizeMove(nullptr);
}

}  // namespace
}  // namespace folioport::mediacontrols
