/*
 * Checks how UcpWrappedLineView lays out items in lines, with and without groups, and how keys,
 * mouse, scrolling and repainting follow that layout. Strip has lines of three large items, 3 *
 * 160 + 2 * 10 = 500 wide and 220 high, and Grid has lines of three items of 50 by 50, put into
 * groups. A group takes 30 above its items and is followed by a gap of 10, and the expected
 * positions add these up. A test sets a start state, sends input and then reads focus, selection,
 * scroll position, pixels or the number of items drawn.
 */
#include <numeric>

#include <gtest/gtest.h>

#include "app/itemview/animation/UcpAnimationManager.h"
#include "app/itemview/views/UcpWrappedLineView.h"
#include "tests/app/itemview/views/ItemsWindow.h"

namespace folioport::itemview {
namespace {

using Position = UcpGroupedItemInfo;

/// Lines of three pages.
class Strip : public ItemsWindow<UcpWrappedLineView> {
public:
    explicit Strip(int items, QSize area = {500, 480}) : ItemsWindow(area, items) {
        view->SetItemSpacing(10);
        view->SetItemWidth(160);
        view->SetItemHeight(220);
    }
};

/// Lines of three small items, without gaps.
class Grid : public ItemsWindow<UcpWrappedLineView> {
public:
    // The sizes are summed up first, because the items have to be in the collection before group()
    // hands them out in order.
    explicit Grid(std::vector<int> sizes, QSize area = {150, 300})
        : ItemsWindow(area, std::accumulate(sizes.begin(), sizes.end(), 0)) {
        group(sizes);
        selection().SetMultiSelect(true);
    }
    Position focused() { return selection().FocusedItemIndexGrouped(); }
};

TEST(WrappedLines, PlaceOfItems) {
    Strip strip(25);
    EXPECT_EQ(strip.view->ItemsBound(), QSize(500, 1980));
    EXPECT_EQ(strip.view->GetItemRect(4), QRect(170, 220, 160, 220));
    QRect rect;
    EXPECT_EQ(strip.view->GetItemAt(330, 300, &rect), strip.collection.GetItem(4));
    EXPECT_EQ(rect, strip.view->GetItemRect(4));
    EXPECT_FALSE(strip.view->GetItemAt(331, 300));
    EXPECT_FALSE(strip.container->HorizontalScrollBar()->isVisible());

    // The bar goes to its end, where the last line stands at the bottom.
    strip.scrollTo(5000);
    // The bar stops one beyond the difference of content and view: 1980 - 480 + 1.
    EXPECT_EQ(strip.position(), 1501);
    EXPECT_EQ(strip.pixel(5, 478), ColourItemView::colour(24, false));

    strip.collection.Clear();
    EXPECT_EQ(strip.view->ItemsBound(), QSize(0, 0));
}

TEST(WrappedLines, AutomaticSizes) {
    struct Case {
        UcpAutoSizeKind kind;
        int width;
        int items;
        QSize size;
        int itemSpacing, lineSpacing;
        int inLine;
    };
    // At 500, four items with their gaps take 460, and the 40 left over are shared by the four:
    // each item becomes 110 wide, or each spacing 30. The proportional kinds carry this over to
    // the other direction, as in 5 + 10 = 15 between lines, or 60 * 146 / 100 = 87 for the height.
    // In a view 1 pixel wide a line still has one item, and its size does not fall below 1.
    const Case cases[] = {
        {UcpAutoSizeKind::askNone, 500, 50, {100, 60}, 20, 5, 4},
        {UcpAutoSizeKind::askResizeItems, 500, 50, {110, 60}, 20, 5, 4},
        {UcpAutoSizeKind::askResizeItems, 480, 50, {146, 60}, 20, 5, 3},
        {UcpAutoSizeKind::askResizeItemsProportional, 480, 50, {146, 87}, 20, 5, 3},
        {UcpAutoSizeKind::askResizeItems, 480, 2, {110, 60}, 20, 5, 3},
        {UcpAutoSizeKind::askResizeSpacings, 500, 50, {100, 60}, 30, 5, 4},
        {UcpAutoSizeKind::askResizeSpacingsProportional, 500, 50, {100, 60}, 30, 15, 4},
        {UcpAutoSizeKind::askResizeSpacings, 500, 2, {100, 60}, 10, 5, 4},
        {UcpAutoSizeKind::askResizeItemsProportional, 1, 50, {1, 1}, 20, 5, 1},
        {UcpAutoSizeKind::askResizeSpacings, 1, 50, {100, 60}, 10, 5, 1},
    };
    for (const Case& expected : cases) {
        ItemsWindow<UcpWrappedLineView> window({expected.width, 100}, expected.items);
        UcpWrappedLineView& view = *window.view;
        view.SetItemSpacing(20);
        view.SetLineSpacing(5);
        view.SetItemWidth(100);
        view.SetItemHeight(60);
        view.SetAutoSizeKind(expected.kind);
        // The window was made wide enough for a vertical bar, which two items do not need. Without
        // this the view would be wider than the case says.
        if (expected.items == 2) window.container->resize(expected.width, 100);  // without a bar
        SCOPED_TRACE(testing::Message() << static_cast<int>(expected.kind) << " in " << expected.width);
        EXPECT_EQ(QSize(view.ActualItemWidth(), view.ActualItemHeight()), expected.size);
        EXPECT_EQ(view.ActualItemSpacing(), expected.itemSpacing);
        EXPECT_EQ(view.ActualLineSpacing(), expected.lineSpacing);
        // Item number inLine is the first of the second line, and the one before it is still in
        // the first. The position is worked out for an index beyond the last item too, such as 3
        // with only two items.
        EXPECT_GT(view.GetItemPosition(expected.inLine), 0);
        EXPECT_EQ(view.GetItemPosition(expected.inLine - 1), 0);
    }
}

TEST(WrappedLines, KeysMoveFocusAndSelection) {
    // 25 items in lines of 3, of which a page has 2.
    struct Case {
        int from;
        Qt::Key key;
        int to;
    };
    // A page moves by 2 * 3 = 6 items, so 4 goes to 10, and 22 + 6 stops at 24. Below 23 there
    // would be 26, which does not exist, so Down takes the last item; from 24 itself there is no
    // lower line and the focus stays. Up in the first line stays as well.
    const Case cases[] = {
        {4, Qt::Key_Left, 3},   {0, Qt::Key_Left, 0},      {2, Qt::Key_Right, 3},      {24, Qt::Key_Right, 24},
        {4, Qt::Key_Up, 1},     {2, Qt::Key_Up, 2},        {4, Qt::Key_Down, 7},       {23, Qt::Key_Down, 24},
        {24, Qt::Key_Down, 24}, {4, Qt::Key_PageDown, 10}, {22, Qt::Key_PageDown, 24}, {10, Qt::Key_PageUp, 4},
        {4, Qt::Key_PageUp, 0}, {7, Qt::Key_Home, 0},      {7, Qt::Key_End, 24},
    };
    Strip strip(25);
    for (const Case& expected : cases) {
        strip.selection().SetFocusedItemIndex(expected.from);
        strip.selection().Select(expected.from);
        strip.key(expected.key);
        SCOPED_TRACE(testing::Message() << expected.key << " from " << expected.from);
        EXPECT_EQ(strip.selection().FocusedItemIndex(), expected.to);
        EXPECT_EQ(strip.selected(), std::vector{expected.to});
        const QRect rect = strip.view->GetItemRect(expected.to);
        // The cases run in one window, so the view has to scroll up as well as down to show its
        // target whole.
        EXPECT_TRUE(rect.y() >= 0 && rect.y() + rect.height() <= 480) << rect.y();
    }
}

TEST(WrappedLines, KeysInAnEmptyView) {
    Strip strip(0);
    // With no items these keys must neither fail nor leave a focus or selection behind that shows
    // up once items are added.
    for (Qt::Key key : {Qt::Key_Down, Qt::Key_PageDown, Qt::Key_End, Qt::Key_A}) strip.key(key, Qt::ControlModifier);
    strip.add(3);
    EXPECT_EQ(strip.selected(), std::vector<int>());
    EXPECT_EQ(strip.selection().FocusedItemIndex(), -1);
    strip.key(Qt::Key_Down);
    EXPECT_EQ(strip.selected(), std::vector{0});
}

TEST(WrappedLines, ItemsHigherThanTheView) {
    Strip strip(25, {160, 150});
    // The item is 220 high and the view 150, so it can never be shown whole. The second call has
    // to leave the position alone instead of moving on to the item's other end.
    for (int i = 0; i < 2; ++i) {
        strip.view->MakeVisible(5, true);
        EXPECT_EQ(strip.position(), 5 * 220);
    }
    strip.selection().SetFocusedItemIndex(5);
    // A page is less than one line here, yet the key has to go on by one item.
    strip.key(Qt::Key_PageDown);
    EXPECT_EQ(strip.selection().FocusedItemIndex(), 6);
    EXPECT_EQ(strip.position(), 6 * 220);
}

TEST(WrappedLines, ScrollsToWholeLines) {
    Strip strip(25);
    strip.view->SetAllowScrollAlignment(true);
    strip.scrollTo(440);
    strip.view->MakeVisible(10, true);  // line 3, shown whole below line 2
    EXPECT_EQ(strip.view->ScrollOffsetY(), 440);
    strip.view->MakeVisible(13, true);
    EXPECT_EQ(strip.view->ScrollOffsetY(), 660);
    strip.view->MakeVisible(24, true);
    EXPECT_EQ(strip.view->ScrollOffsetY(), 1540);
}

TEST(WrappedLines, ShiftAndRubberBandSelect) {
    Strip strip(25);
    strip.selection().SetMultiSelect(true);
    strip.click({200, 300});  // 4
    // Item 6 starts at 440, so just its upper part is in view. The first click stays the anchor:
    // Up moves the other end from 6 to 3, and the range turns round to 3 and 4.
    strip.click({10, 470}, Qt::ShiftModifier);
    EXPECT_EQ(strip.selected(), (std::vector{4, 5, 6}));
    strip.key(Qt::Key_Up, Qt::ShiftModifier);
    EXPECT_EQ(strip.selected(), (std::vector{3, 4}));
    strip.key(Qt::Key_Left, Qt::ControlModifier);
    strip.key(Qt::Key_A, Qt::ControlModifier);
    EXPECT_EQ(strip.selected().size(), 25);

    // A band with Ctrl turns what it touches around, already while it is drawn.
    strip.click({10, 10});
    strip.click({200, 10}, Qt::ControlModifier);
    // The press is in the gap between items 1 and 2, so it starts a band. The band spans x 100 to
    // 335 and y 100 to 230 and touches 0, 1, 3 and 4, but not 2, which starts at 340. As 0 and 1
    // were selected, they are turned off, and 3 and 4 are turned on.
    strip.press({335, 100}, Qt::ControlModifier);
    strip.move({100, 230}, Qt::ControlModifier);
    const auto looksSelected = [&](int index) {  // read beside the band
        const QRect rect = strip.view->GetItemRect(index);
        return strip.pixel(rect.x() + 2, rect.y() + (index < 3 ? 50 : 215)).blue() > 200;
    };
    std::vector<int> shown;
    for (int i = 0; i < 6; ++i)
        if (looksSelected(i)) shown.push_back(i);
    strip.release({100, 230}, Qt::ControlModifier);
    EXPECT_EQ(strip.selected(), (std::vector{3, 4}));
    // What was drawn before the release has to match the selection that the release leaves.
    EXPECT_EQ(shown, strip.selected());
}

TEST(WrappedLines, BandReachesItemsFarBelow) {
    Strip strip(3000);
    strip.selection().SetMultiSelect(true);
    strip.press({335, 100});
    strip.move({300, 200});
    // The mouse is now far below the view, which makes it scroll on its own. The animations are
    // advanced by hand, so the test does not wait for real time, and the limit of the loop ends it
    // if the view stops moving.
    strip.move({0, 3000});
    auto& animations = *strip.container->AnimationManager();
    for (int i = 0; i < 20000 && strip.position() < 1000 * 220 - 480; ++i) animations.Advance(40);
    EXPECT_GE(strip.position(), 1000 * 220 - 480);
    EXPECT_GT(strip.pixel(2, 470).blue(), 150);  // selected, under the band
    strip.release({0, 3000});
    // The band goes from x = 0 to the gap before the third column, over 1000 lines, so 2 * 1000
    // items are selected, including those that have scrolled out of view again.
    EXPECT_EQ(strip.selected().size(), 2000);  // the third column stays out
}

TEST(WrappedLines, GroupsTakeTheirRoom) {
    Grid grid({7, 0, 2, 5, 4});
    UcpWrappedLineView& view = *grid.view;
    // 7 items need 3 lines: 30 + 3 * 50 = 180. An empty or collapsed group keeps just its header
    // of 20, and a hidden one takes nothing, not even the gap: group 3 starts at 190 + 20 + 10 =
    // 220.
    EXPECT_EQ(view.ComputeGroupHeight(grid.groups[0].get()), 180);
    EXPECT_EQ(view.ComputeGroupHeight(grid.groups[1].get()), 20);
    grid.groups[2]->SetVisible(false);
    grid.groups[3]->SetExpanded(false);
    EXPECT_EQ(view.ComputeGroupHeight(grid.groups[2].get()), 0);
    EXPECT_EQ(view.ComputeGroupHeight(grid.groups[3].get()), 20);
    EXPECT_EQ(view.GetGroupOffset(1), 190);
    EXPECT_EQ(view.GetGroupOffset(3), 220);
    EXPECT_EQ(view.GetGroupOffset(4), 250);
    EXPECT_EQ(view.ItemsBound(), QSize(150, 250 + 130));

    QRect rect;
    // 210 is the lower edge of the header, which still counts. With true only headers are found,
    // with false the whole group.
    EXPECT_EQ(view.GetGroupAt(70, 210, true, rect), grid.groups[1].get());
    EXPECT_EQ(rect, QRect(0, 190, 150, 20));
    EXPECT_FALSE(view.GetGroupAt(70, 100, true, rect));
    EXPECT_EQ(view.GetGroupAt(70, 100, false, rect), grid.groups[0].get());
    EXPECT_EQ(view.GetItemAtGrouped(60, 85, &rect), Position(4, 0));
    EXPECT_EQ(rect, view.GetItemRectGrouped({4, 0}));
    // Between the header, which ends at 20, and the items, which start at 30, there is no item.
    EXPECT_EQ(view.GetItemAtGrouped(60, 25), Position());

    for (auto& group : grid.groups) group->SetVisible(false);
    EXPECT_EQ(view.ItemsBound(), QSize(0, 0));
}

TEST(WrappedLines, KeysCrossGroups) {
    struct Case {
        Position from;
        std::vector<Qt::Key> keys;
        Position to;
    };
    // The last line of group 0 has only item 6, so Down from item 4 lands there. The next Down
    // starts from the column of item 6, not from that of item 4, and passes the empty group 1. An
    // empty start position means that nothing has the focus, and the first key then goes to the
    // first item.
    const Case cases[] = {
        {{4, 0}, {Qt::Key_Down}, {6, 0}},     {{4, 0}, {Qt::Key_Down, Qt::Key_Down}, {0, 2}},
        {{1, 2}, {Qt::Key_Up}, {6, 0}},       {{0, 2}, {Qt::Key_Left}, {6, 0}},
        {{6, 0}, {Qt::Key_Right}, {0, 2}},    {{1, 2}, {Qt::Key_Right}, {0, 4}},  // group 3 is collapsed
        {{2, 4}, {Qt::Key_End}, {5, 4}},      {{2, 4}, {Qt::Key_Home}, {0, 0}},
        {{2, 4}, {Qt::Key_PageUp}, {5, 0}},   {{1, 0}, {Qt::Key_PageDown}, {1, 4}},
        {{4, 4}, {Qt::Key_PageDown}, {5, 4}}, {{}, {Qt::Key_Down}, {0, 0}},
        {{}, {Qt::Key_PageUp}, {0, 0}},
    };
    Grid grid({7, 0, 2, 5, 6}, {150, 260});
    grid.groups[3]->SetExpanded(false);
    for (const Case& expected : cases) {
        grid.selection().Clear();
        grid.selection().SetFocusedItemIndexGrouped(expected.from);
        for (Qt::Key key : expected.keys) grid.key(key);
        SCOPED_TRACE(testing::Message() << expected.keys.back() << " from " << expected.from.ItemIndex << ", "
                                        << expected.from.GroupIndex);
        EXPECT_EQ(grid.focused(), expected.to);
        EXPECT_EQ(grid.selection().GetCountGrouped(), 1);
        EXPECT_TRUE(grid.selection().IsSelected(expected.to));
        const QRect rect = grid.view->GetItemRectGrouped(expected.to);
        EXPECT_TRUE(rect.y() >= 0 && rect.y() + rect.height() <= 260) << rect.y();
    }
}

TEST(WrappedLines, ShiftCrossesGroupsWhateverTheirState) {
    Grid grid({4, 0, 3, 5});
    grid.groups[2]->SetExpanded(false);
    grid.click({60, 40});  // (1, 0)
    const QRect last = grid.view->GetItemRectGrouped({1, 3});
    grid.click(last.center(), Qt::ShiftModifier);
    // Group 2 holds the items 4 to 6. They are selected although the group is collapsed, since the
    // range follows the order of items and not what is shown. The anchor stays at item 1 for the
    // next click.
    EXPECT_EQ(grid.selected(), (std::vector{1, 2, 3, 4, 5, 6, 7, 8}));
    grid.click({10, 40}, Qt::ShiftModifier);
    EXPECT_EQ(grid.selected(), (std::vector{0, 1}));
}

TEST(WrappedLines, ScrollingInGroups) {
    Grid grid({30, 30}, {150, 200});
    // The last rows of the first line are there as long as it is in view.
    grid.scrollTo(75);
    EXPECT_EQ(grid.pixel(5, 4), ColourItemView::colour(0, false));
    EXPECT_EQ(grid.pixel(5, 5), ColourItemView::colour(3, false));

    // Steps show the header with the first line.
    std::vector<int> steps;
    grid.scrollTo(430);
    for (bool forward : {true, true, true, true, false, false, false, false}) {
        grid.scrollTo(grid.position() + grid.view->GetScrollIncrementSizeY(forward, grid.position()));
        steps.push_back(grid.position());
    }
    // Group 0 is 30 + 10 * 50 = 530 high and its last line starts at 480, so the next step goes to
    // the header of group 1, at 540. The step after it takes header and first line together, 30 +
    // 50 = 80. The way back stops at the same places.
    EXPECT_EQ(steps, (std::vector{480, 540, 620, 670, 620, 540, 480, 430}));

    grid.groups[0]->SetExpanded(false);
    // The item is in a collapsed group, which has to be expanded before the item has a place to
    // scroll to.
    grid.view->MakeVisibleGrouped({1, 0}, true);
    EXPECT_TRUE(grid.groups[0]->Expanded());
    EXPECT_EQ(grid.position(), 0);  // with the header
}

TEST(WrappedLines, AlignedGroupsDoNotPassTheItemThatIsAskedFor) {
    for (int height = 60; height < 200; ++height) {
        Grid grid({9, 9, 9}, {150, height});
        grid.view->SetAllowScrollAlignment(true);
        // Each item is approached from the first and from the last one, so that rounding to a line
        // is tried in both directions. At any of these heights the rounding must not carry the
        // item out of view.
        for (const int start : {0, 26})
            for (int i = 0; i < 27; ++i) {
                grid.view->MakeVisible(start, true);
                grid.view->MakeVisible(i, true);
                const QRect rect = grid.view->GetItemRectGrouped({i % 9, i / 9});
                EXPECT_TRUE(rect.intersects(grid.view->VisibleArea())) << i << " in " << height << " from " << start;
            }
    }
}

TEST(WrappedLines, DrawsEachVisibleItemOnce) {
    for (bool inGroups : {false, true}) {
        ItemsWindow<UcpWrappedLineView> window({500, 300}, 100'000);
        if (inGroups) window.group(std::vector<int>(1000, 100));
        window.scrollTo(200'000);
        window.itemView.drawn = 0;
        window.view->Invalidate();
        window.picture();
        // A line has 10 items of 50 and the view shows 6 lines, which makes 60. In groups of 540
        // with their gap, 200000 is 200 into a group, where 7 lines are cut or shown whole, so 70
        // is the limit.
        EXPECT_GE(window.itemView.drawn, inGroups ? 40 : 60);
        EXPECT_LE(window.itemView.drawn, 70);
    }
}

TEST(WrappedLines, AChangedItemIsDrawnAlone) {
    for (bool inGroups : {false, true}) {
        Grid grid({9, 300});
        grid.view->SetShowInGroups(inGroups);
        const QImage before = grid.picture();
        const auto drawnAfterChange = [&](int index) {
            grid.itemView.drawn = 0;
            static_cast<UcpStandardListItem*>(grid.collection.GetItem(index))->SetCaption("changed");
            // The colours depend on index and selection only, so a new caption leaves the image as
            // it is and just the count tells what was drawn.
            EXPECT_EQ(grid.picture(), before);
            return grid.itemView.drawn;
        };
        EXPECT_EQ(drawnAfterChange(4), 1);
        EXPECT_EQ(drawnAfterChange(200), 0);
        if (!inGroups) continue;
        grid.groups[0]->SetExpanded(false);
        // Collapsing the group causes a drawing of its own, which has to be over before the count
        // starts again.
        grid.picture();
        grid.itemView.drawn = 0;
        static_cast<UcpStandardListItem*>(grid.collection.GetItem(4))->SetCaption("hidden");
        grid.picture();
        EXPECT_EQ(grid.itemView.drawn, 0);
    }
}

TEST(WrappedLines, AnItemIsDrawnAnewInAllItsPlaces) {
    Grid grid({9});
    UcpItem* item = grid.collection.GetItem(4);
    // The item is now in the group twice, as its fifth and its tenth entry, so one change has to
    // redraw two places.
    grid.groups[0]->Add(item);
    grid.view->SetShowInGroups(true);
    grid.picture();
    grid.itemView.drawn = 0;
    item->ItemChange();
    grid.picture();
    EXPECT_GE(grid.itemView.drawn, 2);
}

TEST(WrappedLines, EachNoticeMayDestroyTheView) {
    void (*const gestures[])(Grid&) = {
        [](Grid& grid) { grid.key(Qt::Key_Down); },
        [](Grid& grid) { grid.key(Qt::Key_Down, Qt::ShiftModifier); },
        [](Grid& grid) { grid.key(Qt::Key_PageDown); },
        [](Grid& grid) { grid.key(Qt::Key_A, Qt::ControlModifier); },
        [](Grid& grid) {
            grid.click({60, 150}, Qt::ShiftModifier);
        },
        [](Grid& grid) {
            grid.press({149, 5});  // beside the items
            grid.move({140, 20});
            grid.move({5, 200});
            grid.release({5, 200});
        },
    };
    int destroyed = 0;
    for (bool inGroups : {false, true})
        for (const auto gesture : gestures)
            for (int last = 1; last <= 8; ++last) {
                Grid grid({7, 6});
                grid.view->SetShowInGroups(inGroups);
                grid.view->SetAllowDragDrop(false);
                grid.click({60, 40});
                // Two items are selected before the handler is set, so that a gesture has several
                // items to change and the count starts with its own notices.
                grid.click({10, 90}, Qt::ControlModifier);
                int notices = 0;
                grid.view->OnSelectionChange = [&](auto...) {
                    if (++notices != last) return;
                    ++destroyed;
                    // The container goes first, while the view and the handler stored in it still
                    // exist. Destroying the view can end the handler's captures too, so nothing
                    // may use them after the next line.
                    grid.container = nullptr;
                    grid.view = nullptr;
                };
                gesture(grid);
            }
    // 2 * 6 * 8 = 96 runs are made. More than 50 have to reach their notice, or the test would
    // pass without having destroyed much.
    EXPECT_GT(destroyed, 50);
}

}  // namespace
}  // namespace folioport::itemview
