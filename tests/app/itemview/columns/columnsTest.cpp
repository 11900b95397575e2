#include <QTest>
#include <memory>
#include <string>

#include <gtest/gtest.h>

#include "app/controls/Skin.h"
#include "app/itemview/columns/UcpColumn.h"
#include "app/itemview/columns/UcpColumns.h"
#include "app/itemview/container/UcpContainer.h"
#include "app/itemview/model/UcpStandardListCollection.h"
#include "app/itemview/model/UcpStandardListItem.h"
#include "app/itemview/views/UcpStackView.h"
#include "app/itemview/views/UcpStandardListItemView.h"

namespace folioport::itemview {
namespace {

/// A table of three columns of 100 pixels, which fill the view.
class Columns : public testing::Test {
protected:
    Columns() {
        collection.AllowItemsDestroying = true;
        for (int i = 0; i < 3; ++i) collection.Add(new UcpStandardListItem("item"));
        view.SetUseColumns(true);
        view.SetShowColumnHeader(true);
        columns->AllowColumnsDestroying = true;
        for (const char* caption : {"Name", "Size", "Date"}) {
            auto* column = new UcpColumn(caption);
            column->SetWidth(100);
            columns->Add(column);
        }
        columns->OnClick = [this](UcpStackView*, int column) { note("click", column); };
        columns->OnColumnTrack = [this](UcpStackView*, int column, int width, TSectionTrackState state) {
            constexpr const char* names[] = {"begin", "move", "end"};
            note(names[static_cast<int>(state)], column, width);
        };
        view.OnSortColumn = [this](UcpStackView*, int column, bool& accept) {
            note("sort", column);
            accept = acceptsSort;
        };
        items.SetLayout(UcpLayout::lColumns);
        container.resize(300, 150);
        container.SetCollection(&collection);
        container.SetView(&view);
        container.SetItemView(&items);
        container.show();
    }

    template <class... Numbers>
    void note(const char* event, Numbers... numbers) {
        events += events.empty() ? "" : ", ";
        events += event;
        ((events += ' ' + std::to_string(numbers)), ...);
    }
    std::string taken() { return std::exchange(events, {}); }
    void press(int x, int y = 10) { QTest::mousePress(&container, Qt::LeftButton, {}, {x, y}); }
    void move(int x, int y = 10) { QTest::mouseMove(&container, {x, y}); }
    void release(int x, int y = 10) { QTest::mouseRelease(&container, Qt::LeftButton, {}, {x, y}); }

    UcpStandardListCollection collection;
    UcpStandardListItemView items;
    UcpStackView view;
    UcpColumns* columns = view.GetColumns();
    std::string events;
    bool acceptsSort = false;
    UcpContainer container;
};

TEST_F(Columns, AHeaderIsClickedWherePressAndReleaseMeet) {
    press(150);
    release(150);
    EXPECT_EQ(taken(), "click 1");
    press(150);
    move(50);
    release(50);
    press(150);
    release(150, 60);
    EXPECT_EQ(taken(), "");
    EXPECT_EQ(view.CaptureOwner(), nullptr);
}

TEST_F(Columns, ADividerIsDragged) {
    press(107);
    move(137);
    EXPECT_EQ(columns->GetItem(0)->Width(), 130);
    move(0, 100);
    release(0, 100);
    EXPECT_EQ(taken(), "begin 0 100, move 0 130, move 0 10, end 0 10");
    EXPECT_EQ(columns->GetItem(0)->Width(), 10);

    // Of two dividers in reach the later one is taken; beyond 7 pixels there is none.
    columns->GetItem(1)->SetWidth(10);
    move(13);
    EXPECT_EQ(columns->DividerColumn(), 1);
    EXPECT_EQ(container.cursor().shape(), Qt::SplitHCursor);
    move(28);
    EXPECT_EQ(columns->DividerColumn(), -1);
    EXPECT_EQ(container.cursor().shape(), Qt::ArrowCursor);
    columns->AllowColumnResize = false;
    move(13);
    EXPECT_EQ(columns->DividerColumn(), -1);
}

TEST_F(Columns, ADragEndsWithItsColumn) {
    press(300);
    move(290);
    taken();
    columns->Delete(2);
    EXPECT_FALSE(columns->GetIsColumnTracking());
    EXPECT_EQ(view.CaptureOwner(), nullptr);
    move(250);
    release(250);
    EXPECT_EQ(taken(), "");
    EXPECT_EQ(view.GetItemWidth(), 200);
}

TEST_F(Columns, NumbersFollowTheirColumn) {
    columns->SetSortedColumn(1);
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
    delete columns->GetItem(0);
    EXPECT_EQ(columns->SortedColumn(), -1);
    EXPECT_EQ(columns->GetCount(), 3);
}

TEST_F(Columns, WidthsAndPositions) {
    UcpColumn& size = *columns->GetItem(1);
    size.SetWidth(0);
    EXPECT_EQ(size.Width(), 100);
    size.SetWidth(5);
    EXPECT_EQ(size.Width(), 10);
    columns->SetMinColumnWidth(40);
    EXPECT_EQ(size.Width(), 40);
    EXPECT_EQ(columns->GetColumnPosition(2), 140);
    EXPECT_EQ(columns->GetColumnAt(120, 5), &size);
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
    columns->SetForwardSort(false);
    EXPECT_TRUE(columns->ForwardSort());
    columns->SetSortedColumn(2);
    columns->SetForwardSort(false);
    EXPECT_EQ(taken(), "sort 2, sort 2");
    EXPECT_TRUE(columns->ForwardSort());
    acceptsSort = true;
    columns->SetForwardSort(false);
    EXPECT_FALSE(columns->ForwardSort());
    columns->SetSortedColumn(0);
    EXPECT_TRUE(columns->ForwardSort());
}

TEST_F(Columns, AClickMayDestroyTheView) {
    auto other = std::make_unique<UcpStackView>();
    other->SetUseColumns(true);
    other->SetShowColumnHeader(true);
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
    auto colorAt = [&](int x, int y) { return container.grab().toImage().pixelColor(x, y); };
    // Without a skin: silver, white while pressed, black lines between.
    EXPECT_EQ(colorAt(80, 10), QColor(192, 192, 192));
    EXPECT_EQ(colorAt(100, 10), QColor(Qt::black));
    press(80);
    EXPECT_EQ(colorAt(80, 10), QColor(Qt::white));
    release(80);

    controls::Skin skin;
    container.SetSkinData(&skin);
    view.SetSkinDataName("UcpItemView");
    for (const controls::SkinColors& colors : controls::SkinColors::all()) {
        skin.SetColors(colors);
        move(80);
        EXPECT_EQ(colorAt(80, 10), colors.hover);
        EXPECT_EQ(colorAt(180, 10), colors.ground);
        EXPECT_EQ(colorAt(99, 10), colors.border);
        press(80);
        EXPECT_EQ(colorAt(80, 10), colors.selection);
        release(80);
    }
    container.SetSkinData(nullptr);
}

}  // namespace
}  // namespace folioport::itemview
