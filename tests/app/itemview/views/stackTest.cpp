/*
 * Checks the rows, columns and header of a UcpStackView through hit tests, scroll offsets, pixels
 * and simulated mouse and key input. The expected numbers rest on rows 20 high with gaps of 5, so
 * row n starts at 25 * n, and 20 lower under a column header. List shows bare rows, and Table adds
 * three columns to it. A test sends its input through the window and then reads back what the view
 * reports or has drawn.
 */
#include <gtest/gtest.h>

#include "app/itemview/columns/UcpColumn.h"
#include "app/itemview/columns/UcpColumns.h"
#include "app/itemview/views/UcpStackView.h"
#include "tests/app/itemview/views/ItemsWindow.h"

namespace folioport::itemview {
namespace {

using Position = UcpGroupedItemInfo;
using List = ItemsWindow<UcpStackView>;

/// Three columns under a header, 400 pixels in all.
class Table : public List {
public:
    // The collection is told to destroy its columns, as they are made with new and nothing else
    // here frees them. Their right borders lie at 100, 300 and 400.
    Table(QSize area, int items) : List(area, items) {
        view->GetColumns()->SetAllowColumnsDestroying(true);
        for (int width : {100, 200, 100}) {
            auto* column = new UcpColumn("Column");
            column->SetWidth(width);
            view->GetColumns()->Add(column);
        }
        view->SetUseColumns(true);
        view->SetShowColumnHeader(true);
    }
};

TEST(Stack, GapBelongsToARowOnlyInGroups) {
    List list({200, 100}, 20);
    // The edges of a row count as hits, so y = 20 still finds row 0, while 22 lies in the gap. No
    // gap follows the last row: 20 * 25 - 5 = 495.
    EXPECT_EQ(list.view->GetItemAt(200, 20), list.collection.GetItem(0));
    EXPECT_FALSE(list.view->GetItemAt(10, 22));
    EXPECT_EQ(list.view->GetItemAt(10, 25), list.collection.GetItem(1));
    EXPECT_EQ(list.view->ItemsBound(), QSize(200, 495));

    list.group({3, 17});
    // 30 above the rows, then 3 * 20 + 2 * 5 = 70.
    EXPECT_EQ(list.view->ComputeGroupHeight(list.groups[0].get()), 100);
    // The first row covers 30 to 50 in its group, so 52 is in the gap below it, which now finds
    // the row.
    EXPECT_EQ(list.view->GetItemAtGrouped(10, 30 + 22), Position(0, 0));
}

TEST(Stack, ARubberBandLeavesTheHeaderAsItIs) {
    Table table({400, 200}, 20);
    const QRect header(0, 0, 400, 20);
    const QImage before = table.picture().copy(header);
    table.selection().SetMultiSelect(true);
    // The press falls on row 1, at 45 to 65, so dragging of items is turned off to let the move
    // draw a band.
    table.view->SetAllowDragDrop(false);
    table.press({10, 50});
    table.move({200, 100});
    EXPECT_EQ(table.picture().copy(header), before);
}

TEST(Stack, KeysMoveByRows) {
    struct Case {
        int from;
        Qt::Key key;
        int to;
    };
    // A page of 100 holds 100 / 25 = 4 rows: 5 goes to 9 or 1, and 18 + 4 stops at the last row,
    // 19.
    const Case cases[] = {{5, Qt::Key_Up, 4},         {5, Qt::Key_Down, 6},     {5, Qt::Key_Left, 5},
                          {5, Qt::Key_Right, 5},      {5, Qt::Key_PageDown, 9}, {5, Qt::Key_PageUp, 1},
                          {18, Qt::Key_PageDown, 19}, {5, Qt::Key_End, 19}};
    List list({200, 100}, 20);
    for (const Case& expected : cases) {
        list.selection().SetFocusedItemIndex(expected.from);
        list.selection().Select(expected.from);
        list.key(expected.key);
        SCOPED_TRACE(testing::Message() << expected.key << " from " << expected.from);
        EXPECT_EQ(list.selection().FocusedItemIndex(), expected.to);
        EXPECT_EQ(list.selected(), std::vector{expected.to});
    }
}

TEST(Stack, ColumnsScrollAndHitWhereTheyAreDrawn) {
    Table table({300, 200}, 20);
    EXPECT_EQ(table.view->VisibleArea().y(), 20);
    EXPECT_EQ(table.view->GetItemWidth(), 400);
    table.container->HorizontalScrollBar()->SetPosition(60);
    EXPECT_EQ(table.view->GetColumnOffset(1), 40);
    QRect rect;
    EXPECT_EQ(table.view->GetItemAt(10, 50, &rect), table.collection.GetItem(1));
    // Row 1 starts at 20 + 25 = 45 and keeps its full width, so scrolling by 60 puts its left edge
    // outside the view.
    EXPECT_EQ(rect, QRect(-60, 45, 400, 20));
    EXPECT_EQ(rect, table.view->GetItemRect(1));
    EXPECT_EQ(table.pixel(299, 50), ColourItemView::colour(1, false));

    // In a wider view the row ends with its columns, or goes on.
    table.container->resize(600, 200);
    EXPECT_EQ(table.view->GetItemWidth(), 400);
    EXPECT_FALSE(table.view->GetItemAt(401, 50));
    table.view->SetAutoItemWidthByColumns(false);
    EXPECT_TRUE(table.view->GetItemAt(401, 50));
}

TEST(Stack, HeaderTakesItsMouse) {
    Table table({500, 200}, 20);
    std::vector<int> clicked;
    table.view->GetColumns()->OnClick = [&](UcpStackView*, int column) { clicked.push_back(column); };
    // The 99 would show in the width if the request came for a column other than 1.
    table.view->OnColumnFitSizeRequest = [](UcpStackView*, int column, int& width) { width += column == 1 ? 30 : 99; };
    table.move({150, 10});
    table.click({150, 10});
    table.drag({50, 10}, {350, 10});
    EXPECT_EQ(clicked, std::vector{1});
    EXPECT_EQ(table.selected(), std::vector<int>());

    // Column 1 ends at 300, and one pixel beyond still grabs its border. The drag makes it 200 -
    // 20 = 180 wide, and the double click on the new border asks for the fitting width, 180 + 30 =
    // 210.
    table.move({301, 10});
    table.drag({301, 10}, {281, 10});
    EXPECT_EQ(table.view->GetColumns()->GetItem(1)->Width(), 180);
    table.move({281, 10});
    table.doubleClick({281, 10});
    EXPECT_EQ(table.view->GetColumns()->GetItem(1)->Width(), 210);

    table.click({150, 30});
    EXPECT_EQ(table.selected(), std::vector{0});
}

TEST(Stack, ScrollsSidewaysInStepsThatAreSeen) {
    Table table({300, 200}, 20);
    controls::SkinScrollBar* bar = table.container->HorizontalScrollBar();
    const QColor ground = bar->palette().color(QPalette::Window);
    EXPECT_EQ(table.pixel(table.container->width() - 1, table.container->height() - 1), ground);
    bar->triggerAction(QAbstractSlider::SliderSingleStepAdd);
    EXPECT_EQ(table.view->ScrollOffsetX(), 40);
    bar->triggerAction(QAbstractSlider::SliderSingleStepSub);
    EXPECT_EQ(table.view->ScrollOffsetX(), 0);
}

TEST(Stack, ColumnKeepsItsPlaceWhileItIsMadeNarrower) {
    Table table({300, 200}, 20);
    // 299 + 101 = 400 is now the right border of the last column, and column 2 starts at 300 - 101
    // = 199. The drag leaves 350 of columns, for which the bar ends at 350 - 300 + 1 = 51. The
    // offset has to wait for the release, or the border would slip away from the mouse.
    table.container->HorizontalScrollBar()->SetPosition(101);
    table.move({299, 10});
    table.press({299, 10});
    table.move({249, 10});
    EXPECT_EQ(table.view->GetColumnOffset(2), 199);
    table.release({249, 10});
    EXPECT_EQ(table.view->GetColumnOffset(2), 249);  // the last position of the bar is one beyond
}

TEST(Stack, LastColumnIsDeletedWhileItIsDragged) {
    Table table({400, 200}, 3);
    table.container->resize(400, 200);
    table.move({399, 10});
    table.press({399, 10});
    table.move({380, 10});
    // The collection destroys the column in the middle of its resizing, so tracking and mouse
    // capture have to end with it.
    table.view->GetColumns()->Delete(2);
    EXPECT_FALSE(table.view->GetColumns()->GetIsColumnTracking());
    EXPECT_FALSE(table.view->CaptureOwner());
    for (int i = 0; i < 3; ++i) EXPECT_EQ(table.pixel(299, 25 + 25 * i), ColourItemView::colour(i, false));
    table.release({380, 10});
    EXPECT_EQ(table.view->GetItemWidth(), 300);
}

}  // namespace
}  // namespace folioport::itemview
