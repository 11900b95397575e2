/*
 * Checks the snapping arithmetic on plain rectangles, without windows. Each table row holds a
 * rectangle as the user left it and the one expected after snapping at a distance of 15. The
 * functions change the rectangle in place, and they compare its size with the window's former one
 * to tell a move from a resize.
 */
#include <gtest/gtest.h>

#include "app/mediacontrols/magnetic/Magnetic.h"

namespace folioport::mediacontrols {
namespace {

struct Case {
    QRect rect, expected;
};

void expectAll(std::initializer_list<Case> cases, const std::function<void(QRect&)>& snap) {
    // Each case is copied, because snap writes into its rectangle and the elements of an
    // initializer list are const.
    for (Case one : cases) {
        const QRect rect = one.rect;
        snap(one.rect);
        EXPECT_EQ(one.rect, one.expected) << rect.x() << ' ' << rect.y() << ' ' << rect.width() << ' ' << rect.height();
    }
}

constexpr QRect other(200, 200, 100, 100);

TEST(Magnetic, MovesAWindowToAnother) {
    // The distance is exclusive: a left edge at 314 is 14 from the other's right edge at 300 and
    // snaps, while 315 stays. Once the sides touch, tops or bottoms that are close are aligned
    // too.
    expectAll(
        {
            {{314, 230, 50, 50}, {300, 230, 50, 50}},
            {{315, 230, 50, 50}, {315, 230, 50, 50}},
            {{140, 210, 50, 50}, {150, 200, 50, 50}},  // and to its top
            {{300, 245, 50, 50}, {300, 250, 50, 50}},  // and to its bottom
            {{300, 205, 50, 100}, {300, 200, 50, 100}},
            {{240, 310, 50, 50}, {250, 300, 50, 50}},
            {{190, 140, 50, 50}, {200, 150, 50, 50}},
            {{310, 301, 50, 50}, {310, 301, 50, 50}},  // beyond its corner
        },
        [](QRect& rect) { Magnetic::PositionChanging(other, QRect(QPoint(), rect.size()), 15, rect); });
}

TEST(Magnetic, ResizesAWindowToAnother) {
    // The edge opposite to a snapping one stays. In the second row the left edge goes from 305 to
    // 300 and the right one stays at 355, so the width grows from 50 to 55. In the fourth row the
    // right edge at 180 is 20 away, so the top is not aligned either.
    expectAll(
        {
            {{100, 190, 90, 60}, {100, 200, 100, 50}},
            {{305, 220, 50, 70}, {300, 220, 55, 80}},
            {{210, 100, 80, 110}, {200, 100, 100, 100}},
            {{100, 190, 80, 60}, {100, 190, 80, 60}},
            {{100, 190, 50, 50}, {100, 190, 50, 50}},  // nothing was resized
        },
        [](QRect& rect) { Magnetic::SizeChanging(other, QRect(100, 190, 50, 50), 15, rect); });
}

TEST(Magnetic, StaysAtTheEdgesOfTheScreens) {
    const std::vector<QRect> areas{{0, 20, 800, 780}, {800, 0, 800, 800}};
    const QRect own(100, 100, 200, 200);
    // Rows of 200 by 200 are moves, the others resizes. The third has its right edge at 810 and
    // its bottom at 790; both go to 800.
    expectAll(
        {
            {{14, 34, 200, 200}, {0, 20, 200, 200}},
            {{15, 35, 200, 200}, {15, 35, 200, 200}},
            {{610, 590, 200, 200}, {600, 600, 200, 200}},
            {{1390, 10, 200, 200}, {1400, 0, 200, 200}},
            {{5, 100, 295, 200}, {0, 100, 300, 200}},
            {{100, 100, 690, 695}, {100, 100, 700, 700}},
            {{100, 30, 200, 270}, {100, 20, 200, 280}},
        },
        [&](QRect& rect) { Magnetic::ScreenMagnetic(areas, own, 15, rect); });
    // It is 5 from two edges, but equal to its former rectangle, so nothing is snapped.
    QRect unmoved(5, 25, 50, 50);
    EXPECT_FALSE(Magnetic::ScreenMagnetic(areas, unmoved, 15, unmoved));
}

}  // namespace
}  // namespace folioport::mediacontrols
