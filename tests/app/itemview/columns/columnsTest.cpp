/*
 * Tests the columns of a stack view and their header, mostly with mouse events on a shown
 * container. The fixture links collection, view and item view to the container and writes click,
 * track and sort events into one string; a test acts, then takes the string, which empties it, and
 * compares it with the expected sequence. The columns begin at x 0, 100 and 200, and a y of 10
 * lies in the header.
 */
#include <QToolTip>
#include <memory>
#include <string>

#include <gtest/gtest.h>

#include "app/controls/Skin.h"
#include "app/itemview/animation/UcpAnimationManager.h"
#include "app/itemview/columns/UcpColumn.h"
#include "app/itemview/columns/UcpColumns.h"
#include "app/itemview/model/UcpSelectedItems.h"
#include "app/itemview/model/UcpStandardListCollection.h"
#include "app/itemview/model/UcpStandardListItem.h"
#include "app/itemview/views/UcpStackView.h"
#include "app/itemview/views/UcpStandardListItemView.h"
#include "app/util/plainText.h"
#include "tests/app/itemview/ViewWindow.h"

namespace folioport::itemview {
namespace {

/// A table of three columns of 100 pixels, which fill the view.
class Columns : public testing::Test {
protected:
    Columns() {
        // The items, and the columns below, are made with new and handed over; this setting lets
        // their collection destroy them.
        collection.SetAllowItemsDestroying(true);
        for (int i = 0; i < 3; ++i) collection.Add(new UcpStandardListItem("item"));
        view.SetUseColumns(true);
        view.SetShowColumnHeader(true);
        columns->SetAllowColumnsDestroying(true);
        for (const char* caption : {"Name", "Size", "Date"}) {
            auto* column = new UcpColumn(caption);
            column->SetWidth(100);
            columns->Add(column);
        }
        columns->OnClick = [this](UcpStackView*, int column) { note("click", column); };
        columns->OnColumnTrack = [this](UcpStackView*, int column, int width, TSectionTrackState state) {
            // Indexed by the state, so the names must keep the order of TSectionTrackState.
            constexpr const char* names[] = {"begin", "move", "end"};
            note(names[static_cast<int>(state)], column, width);
        };
        view.OnSortColumn = [this](UcpStackView*, int column, bool& accept) {
            note("sort", column);
            accept = acceptsSort;
        };
        items.SetLayout(UcpLayout::lColumns);
        container.SetCollection(&collection);
        container.SetView(&view);
        container.SetItemView(&items);
    }

    // Appends the event and its numbers to those before, as in "begin 0 100, move 0 130".
    template <class... Numbers>
    void note(const char* event, Numbers... numbers) {
        events += events.empty() ? "" : ", ";
        events += event;
        ((events += ' ' + std::to_string(numbers)), ...);
    }
    std::string taken() { return std::exchange(events, {}); }
    void press(int x, int y = 10) { window.press({x, y}); }
    void move(int x, int y = 10) { window.move({x, y}); }
    void release(int x, int y = 10) { window.release({x, y}); }

    UcpStandardListCollection collection;
    UcpStandardListItemView items;
    UcpStackView view;
    // Taken from view, so it must be declared after it.
    UcpColumns* columns = view.GetColumns();
    std::string events;
    bool acceptsSort = false;
    // Declared after the parts it shows, so the container is destroyed before them.
    ViewWindow window{{300, 150}};
    UcpContainer& container = *window.container;
};

TEST_F(Columns, AHeaderIsClickedWherePressAndReleaseMeet) {
    press(150);
    release(150);
    EXPECT_EQ(taken(), "click 1");
    // No click comes when the release is over another header, when it is below the header, or when
    // the container was hidden in between.
    press(150);
    move(50);
    release(50);
    press(150);
    release(150, 60);
    press(150);
    container.hide();
    container.show();
    release(150);
    EXPECT_EQ(taken(), "");
    EXPECT_EQ(view.CaptureOwner(), nullptr);
}

TEST_F(Columns, ADividerIsDragged) {
    press(107);
    // The press was 7 pixels right of the divider at 100. The width follows the distance moved and
    // not the position: 137 - 107 = 30 more makes 130.
    move(137);
    EXPECT_EQ(columns->GetItem(0)->Width(), 130);
    // A distance of -107 would give a width of -7, which is held at the least width of 10. The y
    // of 100 is below the header, but the drag goes on there.
    move(0, 100);
    release(0, 100);
    EXPECT_EQ(taken(), "begin 0 100, move 0 130, move 0 10, end 0 10");
    EXPECT_EQ(columns->GetItem(0)->Width(), 10);

    // Of two dividers in reach the later one is taken; beyond 7 pixels there is none.
    columns->GetItem(1)->SetWidth(10);
    // Both columns are now 10 wide, so their dividers stand at 10 and 20, and 13 is 3 and 7 pixels
    // away from them.
    move(13);
    EXPECT_EQ(columns->DividerColumn(), 1);
    EXPECT_EQ(container.cursor().shape(), Qt::SplitHCursor);
    move(28);
    EXPECT_EQ(columns->DividerColumn(), -1);
    EXPECT_EQ(container.cursor().shape(), Qt::ArrowCursor);
    columns->SetAllowColumnResize(false);
    move(13);
    EXPECT_EQ(columns->DividerColumn(), -1);
}

TEST_F(Columns, ADragEndsWithItsColumn) {
    controls::Skin skin;
    container.SetSkinData(&skin);
    view.SetSkinDataName("UcpItemView");
    items.SetSkinDataName("UcpItemView");
    view.GetSelectedItems()->SetMultiSelect(true);
    // With all rows selected, the selection colour shows how far each row reaches.
    view.GetSelectedItems()->SelectAll();
    press(300);
    move(290);
    taken();
    // The divider at 300 belongs to column 2, so this deletes the column being dragged. The drag
    // must end without an "end" event and give up the capture.
    columns->Delete(2);
    EXPECT_FALSE(columns->GetIsColumnTracking());
    EXPECT_EQ(view.CaptureOwner(), nullptr);
    move(250);
    release(250);
    EXPECT_EQ(taken(), "");
    const QImage picture = window.picture();
    for (int row = 0; row < 3; ++row) {
        const QRect rect = view.GetItemRect(row);
        // Two columns of 100 remain, so x 190 is still inside the row and 210 is beyond it.
        EXPECT_EQ(rect.width(), 200);
        EXPECT_EQ(picture.pixelColor(190, rect.y() + 8), skin.colors().selection);
        EXPECT_EQ(picture.pixelColor(210, rect.y() + 8), skin.colors().surface);
    }
    // The skin ends with this test body, but the container only with the fixture, so the link is
    // cut here.
    container.SetSkinData(nullptr);
}

TEST_F(Columns, HintOfAHeader) {
    columns->GetItem(1)->SetHint("In <bytes>");
    move(150);
    container.AnimationManager()->Advance(600);
    EXPECT_EQ(QToolTip::text(), util::asMarkup("In <bytes>"));
}

TEST_F(Columns, NumbersFollowTheirColumn) {
    columns->SetSortedColumn(1);
    // 200 is the divider of column 1, "Size". Its number changes during the drag: the insertion
    // makes it 2 and the move makes it 0, and the drag events must use the new number.
    press(200);
    taken();
    columns->Insert(0, new UcpColumn("New"));
    EXPECT_EQ(columns->SortedColumn(), 2);
    columns->Move(2, 0);
    EXPECT_EQ(columns->SortedColumn(), 0);
    move(230);
    release(230);
    EXPECT_EQ(taken(), "move 0 130, end 0 130");
    EXPECT_EQ(columns->GetItem(0)->Caption(), "Size");
    // A column that is deleted directly takes itself out of its list. It was the sorted one, so no
    // sorted column is left.
    delete columns->GetItem(0);
    EXPECT_EQ(columns->SortedColumn(), -1);
    EXPECT_EQ(columns->GetCount(), 3);
}

TEST_F(Columns, WidthsAndPositions) {
    UcpColumn& size = *columns->GetItem(1);
    // A width of 0 is ignored, while 5 is raised to the least width. Raising the least width also
    // widens the columns that are below it.
    size.SetWidth(0);
    EXPECT_EQ(size.Width(), 100);
    size.SetWidth(5);
    EXPECT_EQ(size.Width(), 10);
    columns->SetMinColumnWidth(40);
    EXPECT_EQ(size.Width(), 40);
    EXPECT_EQ(columns->GetColumnPosition(2), 140);
    EXPECT_EQ(columns->GetColumnAt(120, 5), &size);
    // A hidden column keeps its index but takes no room, so columns 1 and 2 both stand at 100, and
    // the searches pass over it.
    size.SetVisible(false);
    EXPECT_EQ(columns->GetColumnPosition(1), 100);
    EXPECT_EQ(columns->GetColumnPosition(2), 100);
    EXPECT_EQ(columns->FindNextVisibleColumnIndex(0), 2);
    EXPECT_EQ(columns->FindPrevVisibleColumnIndex(2), 0);
    EXPECT_EQ(columns->GetColumnAt(120, 5), columns->GetItem(2));
    EXPECT_EQ(columns->GetColumnAt(250, 5), nullptr);
    EXPECT_EQ(view.GetItemWidth(), 200);
}

TEST_F(Columns, AnotherDirectionMayBeRefused) {
    // Without a sorted column the direction stays forward and no handler is asked.
    columns->SetForwardSort(false);
    EXPECT_TRUE(columns->ForwardSort());
    columns->SetSortedColumn(2);
    columns->SetForwardSort(false);
    // The first event comes from choosing the column, the second from the change of direction,
    // which is refused.
    EXPECT_EQ(taken(), "sort 2, sort 2");
    EXPECT_TRUE(columns->ForwardSort());
    acceptsSort = true;
    columns->SetForwardSort(false);
    EXPECT_FALSE(columns->ForwardSort());
    // Sorting by another column starts forward again.
    columns->SetSortedColumn(0);
    EXPECT_TRUE(columns->ForwardSort());
}

TEST_F(Columns, AClickMayDestroyTheView) {
    auto other = std::make_unique<UcpStackView>();
    other->SetUseColumns(true);
    other->SetShowColumnHeader(true);
    // A local that the view's columns may not destroy. It outlives the view and must lose its
    // owner with it.
    UcpColumn column("Name");
    other->GetColumns()->Add(&column);
    other->GetColumns()->OnClick = [&](UcpStackView*, int) { other.reset(); };
    container.SetView(other.get());
    press(20);
    release(20);
    EXPECT_FALSE(other);
    EXPECT_EQ(column.Owner(), nullptr);
}

TEST_F(Columns, HeaderLook) {
    // Without a skin: silver, white while pressed, black lines between.
    EXPECT_EQ(window.pixel(80, 10), QColor(192, 192, 192));
    // Without a skin the line is the first pixel of the second column; with one it is the last
    // pixel of the first, at 99.
    EXPECT_EQ(window.pixel(100, 10), QColor(Qt::black));
    press(80);
    EXPECT_EQ(window.pixel(80, 10), QColor(Qt::white));
    release(80);

    controls::Skin skin;
    container.SetSkinData(&skin);
    view.SetSkinDataName("UcpItemView");
    for (const controls::SkinColors& colors : controls::SkinColors::all()) {
        skin.SetColors(colors);
        // The mouse rests on the first header, so the second, at 180, keeps the plain ground.
        move(80);
        EXPECT_EQ(window.pixel(80, 10), colors.hover);
        EXPECT_EQ(window.pixel(180, 10), colors.ground);
        EXPECT_EQ(window.pixel(99, 10), colors.border);
        press(80);
        EXPECT_EQ(window.pixel(80, 10), colors.selection);
        release(80);
    }
    container.SetSkinData(nullptr);
}

}  // namespace
}  // namespace folioport::itemview
