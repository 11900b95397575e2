/*
 * Pins down the edge cases of the rectangle helpers, the creation and cloning of repaint records,
 * and the order of state names in a prefix.
 */
#include <gtest/gtest.h>

#include "app/itemview/container/UcpInvalidateInfoItem.h"
#include "app/itemview/container/UcpItemStateFlags.h"
#include "app/itemview/container/rectangles.h"

namespace folioport::itemview {

// The plain point test counts the far edge as inside, the strict one does not. For rectangles that
// share just an edge, the answer depends on the argument order.
TEST(Rectangles, Edges) {
    const QRect left(0, 0, 10, 10), right(10, 0, 10, 10);
    EXPECT_TRUE(UcpPointInRect(left, {10, 10}));
    EXPECT_FALSE(UcpPointInRectStrict(left, {10, 5}));
    EXPECT_TRUE(UcpIsRectsIntersect(left, right));
    EXPECT_FALSE(UcpIsRectsIntersect(right, left));
    EXPECT_TRUE(UcpIsRectInside(left, {0, 0, 10, 10}));
    EXPECT_TRUE(UcpIntersectRects(left, {20, 0, 5, 5}).isEmpty());
}

TEST(Rectangles, Stretching) {
    using enum UcpStretchType;
    // Fit takes the smaller scale: 200x100 in 100x100 is halved to 100x50 and centred at y = 25.
    // Fill takes the larger, here 1, so x becomes (100 - 200) / 2 = -50. Empty input gives an
    // empty rectangle at the centre.
    const struct {
        QRect rect;
        QSize size;
        UcpStretchType type;
        QRect expected;
    } cases[] = {
        {{0, 0, 100, 100}, {200, 100}, stFit, {0, 25, 100, 50}},
        {{0, 0, 100, 100}, {200, 100}, stFill, {-50, 0, 200, 100}},
        {{0, 0, 100, 100}, {200, 100}, stCenter, {-50, 0, 200, 100}},
        {{10, 10, 0, 20}, {5, 5}, stFit, {10, 20, 0, 0}},
        {{0, 0, 100, 100}, {0, 0}, stFill, {50, 50, 0, 0}},
    };
    for (const auto& [rect, size, type, expected] : cases) EXPECT_EQ(UcpStretchRect(rect, size, type), expected);
}

TEST(Rectangles, OnlyARealItemIsRepainted) {
    EXPECT_FALSE(UcpInvalidateInfoItem::Create(-1, {0, 0, 5, 5}));
    EXPECT_FALSE(UcpInvalidateInfoItem::Create(3, {}));
    const auto info = UcpInvalidateInfoItem::Create(3, {0, 0, 5, 5});
    const auto clone = info->Clone();
    // The reference cast throws if the clone has lost its derived type.
    EXPECT_EQ(dynamic_cast<UcpInvalidateInfoItem&>(*clone).Index(), 3);
    EXPECT_EQ(clone->Region(), QRegion(0, 0, 5, 5));
}

// Names follow a fixed order, not that of the flags in the expression.
TEST(StateNames, InTheirOrder) {
    EXPECT_EQ(ItemStateToNamePrefix({}), "");
    EXPECT_EQ(UcpStateToNamePrefix(sfPressed | sfSelected | sfFocused | sfDisabled | sfActivated),
              "Selected.Focused.Activated.Disabled.Pressed.");
}

}  // namespace folioport::itemview
