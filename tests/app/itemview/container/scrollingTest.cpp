/*
 * Checks how a wrapped line view scrolls: softly over time, by wheel, aligned to lines, and within
 * limits as items come and go, together with its scroll bars and idle event. The tests move time
 * on themselves through advance(), which drives the container's animation manager, and then
 * compare pixel offsets.
 */
#include <gtest/gtest.h>

#include "app/itemview/animation/UcpAnimationManager.h"
#include "app/itemview/container/rectangles.h"
#include "app/itemview/views/UcpWrappedLineView.h"
#include "tests/app/itemview/views/ItemsWindow.h"

namespace folioport::itemview {
namespace {

/// Lines of three pages, 220 high, in a view of 480.
class Pages : public ItemsWindow<UcpWrappedLineView> {
public:
    // Three widths of 160 and two gaps of 10 make up the 500 of the window, so the default 90
    // items form 30 lines.
    explicit Pages(int items = 90) : ItemsWindow({500, 480}, items) {
        view->SetItemSpacing(10);
        view->SetItemWidth(160);
        view->SetItemHeight(220);
    }
    void advance(int milliseconds) { container->AnimationManager()->Advance(milliseconds); }
    bool isAtRest() { return !container->AnimationManager()->Timer().Enabled(); }
};

TEST(Scrolling, SoftlyToThePlace) {
    Pages pages;
    pages.view->SetAllowSoftScroll(true);
    std::vector<int> offsets;
    pages.view->OnScrollOffsetsChanged = [&](UcpContainer*, int, int y) { offsets.push_back(y); };
    pages.scrollTo(100);
    for (int tick = 0; tick < 30; ++tick) {
        // Adding an item in the middle of the movement must neither stop nor divert it.
        if (tick == 2) pages.add(1);
        pages.advance(40);
    }
    ASSERT_GE(offsets.size(), 6u);
    // Keeps the first five offsets and the last; the size check above makes this range valid. With
    // inertia 5, each step covers a fifth of the remaining way, rounded up: 20 of 100, 16 of 80,
    // 13 of 64.
    offsets.erase(offsets.begin() + 5, offsets.end() - 1);
    EXPECT_EQ(offsets, (std::vector{20, 36, 49, 60, 68, 100}));
    EXPECT_EQ(pages.position(), 100);
    pages.advance(1000);
    EXPECT_TRUE(pages.isAtRest());

    pages.view->SetSoftScrollInertia(0);  // ignored
    EXPECT_EQ(pages.view->SoftScrollInertia(), 5);
    // With inertia 1 the whole way is covered at once, with no advance() needed.
    pages.view->SetSoftScrollInertia(1);
    pages.scrollTo(300);
    EXPECT_EQ(pages.view->ScrollOffsetY(), 300);
}

TEST(Scrolling, WheelTurnsByNotchesAndTouchpadsEvenly) {
    // A negative step size counts lines per notch of 120, zero takes the system's line count, and
    // a positive one is in pixels. Smaller turns count in proportion: two of -30 are half a notch,
    // 110 of 220. A whole notch after half a one ends on the line at 220, not at 330.
    const struct {
        int stepSize;
        std::vector<int> turns;
        int expected;
    } cases[] = {
        {-3, {-120}, 660},
        {-3, {-15, -15, -15, -15, -15, -15, -15, -15}, 660},
        {-1, {-30, -30}, 110},
        {-1, {-60, -120}, 220},
        {-3, {-100, 100, -20}, 110},
        {-1, {-120, -120, 120}, 220},
        {0, {-120}, 220 * QApplication::wheelScrollLines()},
        {50, {-240}, 100},
    };
    for (const auto& [stepSize, turns, expected] : cases) {
        Pages pages;
        pages.view->SetWheelStepSize(stepSize);
        for (const int turn : turns) pages.wheel(turn);
        EXPECT_EQ(pages.position(), expected) << stepSize;
    }
}

TEST(Scrolling, AlignedToLines) {
    Pages pages(25);
    pages.view->SetAllowScrollAlignment(true);
    pages.scrollTo(659);
    EXPECT_EQ(pages.view->ScrollOffsetY(), 440);
    pages.scrollTo(660);
    EXPECT_EQ(pages.view->ScrollOffsetY(), 660);
    pages.scrollTo(450);
    EXPECT_EQ(pages.view->ScrollOffsetY(), 440);
    pages.scrollTo(5000);  // the last line is seen whole
    EXPECT_LE(bottomOf(pages.view->GetItemRect(24)), 480);
}

TEST(Scrolling, StaysWhereItIsWhileItemsComeAndGo) {
    Pages pages;
    pages.scrollTo(1000);
    pages.add(100);
    EXPECT_EQ(pages.view->ScrollOffsetY(), 1000);
    while (pages.collection.GetCount() > 9) pages.collection.Delete(9);
    // Nine items are three lines, 660 high, so the old offset of 1000 is cut to the new limit of
    // 181. One remaining line fits the view, and the offset returns to 0.
    EXPECT_EQ(pages.position(), 660 - 480 + 1);
    EXPECT_EQ(pages.view->ScrollOffsetY(), pages.position());
    while (pages.collection.GetCount() > 3) pages.collection.Delete(3);
    EXPECT_EQ(pages.view->ScrollOffsetY(), 0);
    EXPECT_TRUE(pages.container->VerticalScrollBar()->isHidden());
}

TEST(Scrolling, BarsMayStayInSight) {
    Pages pages(3);
    EXPECT_TRUE(pages.container->VerticalScrollBar()->isHidden());
    // The view is detached while the mode changes and then attached again.
    pages.container->SetView(nullptr);
    pages.view->SetUpdateScrollMode(UcpUpdateScrollMode::usmEnable);
    pages.container->SetView(pages.view.get());
    EXPECT_TRUE(pages.container->VerticalScrollBar()->isVisible());
    EXPECT_FALSE(pages.container->VerticalScrollBar()->isEnabled());
    pages.add(20);
    EXPECT_TRUE(pages.container->VerticalScrollBar()->isEnabled());
    EXPECT_FALSE(pages.container->HorizontalScrollBar()->isEnabled());
    EXPECT_EQ(pages.view->BackgroundRect().height(), pages.container->HorizontalScrollBar()->y());
}

TEST(Scrolling, IdleOnceAfterHalfASecond) {
    Pages pages;
    int idle = 0;
    pages.view->OnIdle = [&](UcpView*) { ++idle; };
    pages.scrollTo(100);
    // This makes 480 ms, just short of the half second; the next 80 pass it.
    pages.advance(6 * 80);
    EXPECT_EQ(idle, 0);
    pages.advance(80);
    EXPECT_EQ(idle, 1);
    pages.advance(5000);
    EXPECT_EQ(idle, 1);
    EXPECT_TRUE(pages.isAtRest());
}

}  // namespace
}  // namespace folioport::itemview
