/*
 * Checks where UcpStandardListItemView puts the picture, the caption and the texts of columns, and
 * how it marks selected and focused items with and without a skin. NotingItemView records the
 * rectangles and then draws as usual, and OneItem shows a single item with a plain red picture
 * through it. The records are filled only while the view paints, so a test has to take a picture
 * of the window before it reads them. The pixels of that image tell whether the drawing agrees
 * with the records.
 */
#include <gtest/gtest.h>

#include "app/controls/Skin.h"
#include "app/itemview/columns/UcpColumn.h"
#include "app/itemview/columns/UcpColumns.h"
#include "app/itemview/views/UcpStackView.h"
#include "app/itemview/views/UcpStandardListItemView.h"
#include "app/itemview/views/UcpWrappedLineView.h"
#include "tests/app/itemview/views/ItemsWindow.h"

namespace folioport::itemview {
namespace {

/// Notes where it draws pictures and captions.
class NotingItemView : public UcpStandardListItemView {
public:
    // thumb and caption hold the last drawing and keep their old values when a piece is not drawn.
    // cells grows with each column drawn and is not cleared here, so a second painting would add
    // to it.
    QRect thumb, caption;
    std::vector<QRect> cells;

protected:
    void DrawThumb(UcpItem* item, UcpDrawDescriptor* descriptor, UcpItemStateFlags state) override {
        thumb = ComputeThumbRect(item, descriptor->GetDrawRect());
        UcpStandardListItemView::DrawThumb(item, descriptor, state);
    }
    void DrawTextA(UcpItem* item, UcpDrawDescriptor* descriptor, UcpItemStateFlags state) override {
        caption = descriptor->GetDrawRect();
        UcpStandardListItemView::DrawTextA(item, descriptor, state);
    }
    void DrawColumn(UcpItem* item, UcpDrawDescriptor* descriptor, int column, UcpItemStateFlags state) override {
        cells.push_back(descriptor->GetDrawRect());
        UcpStandardListItemView::DrawColumn(item, descriptor, column, state);
    }
};

QImage filled(QSize size, QColor colour = Qt::red) {
    QImage picture(size, QImage::Format_RGB32);
    picture.fill(colour);
    return picture;
}

/// One item of 160 × 220 at (0, 0), without a skin unless it gets one.
class OneItem : public ItemsWindow<UcpWrappedLineView> {
public:
    // The thumb size of 200 leaves 20 of the item's height for the caption. The renderer takes the
    // place of the colour view that the base has set.
    explicit OneItem(QSize picture = {100, 100}) : ItemsWindow({300, 300}, 1) {
        view->SetItemWidth(160);
        view->SetItemHeight(220);
        container->SetItemView(&renderer);
        renderer.SetLayout(UcpLayout::lThumbText);
        renderer.SetThumbAlignment(UcpThumbAlignment::taThumbTop);
        renderer.SetThumbSize(200);
        item().SetGraphicContainer(std::make_shared<UcpBitmapContainer>(filled(picture)));
    }
    // This body runs before the renderer and the view are destroyed, so the container gives up the
    // skin while both still exist.
    ~OneItem() { container->SetSkinData(nullptr); }
    void setSkin(controls::Skin* skin) {
        view->SetSkinDataName("UcpItemView");
        renderer.SetSkinDataName("UcpItemView");
        container->SetSkinData(skin);
    }
    UcpStandardListItem& item() { return *static_cast<UcpStandardListItem*>(collection.GetItem(0)); }

    NotingItemView renderer;
};

TEST(StandardItem, PiecesHoldPictureAndCaption) {
    struct Case {
        UcpThumbAlignment alignment;
        int size;
        QRect thumb, caption;
    };
    // A positive size is in pixels, a negative one in percent: -99 gives 220 * 99 / 100 = 217,
    // rounded down, and leaves 3 for the caption. The size belongs to the first piece, which is
    // the picture for top and left but the caption for right and bottom. The picture is centred in
    // its piece, for taThumbRight at 50 + (110 - 100) / 2 = 55, and shrinks to 50 by 50 when the
    // piece is only 50 wide.
    const Case cases[] = {
        {UcpThumbAlignment::taThumbTop, 200, {30, 50, 100, 100}, {0, 200, 160, 20}},
        {UcpThumbAlignment::taThumbTop, -50, {30, 5, 100, 100}, {0, 110, 160, 110}},
        {UcpThumbAlignment::taThumbTop, -99, {30, 58, 100, 100}, {0, 217, 160, 3}},
        {UcpThumbAlignment::taThumbLeft, 50, {0, 85, 50, 50}, {50, 0, 110, 220}},
        {UcpThumbAlignment::taThumbRight, 50, {55, 60, 100, 100}, {0, 0, 50, 220}},
        {UcpThumbAlignment::taThumbBottom, 50, {30, 85, 100, 100}, {0, 0, 160, 50}},
        {UcpThumbAlignment::taThumbTop, 400, {30, 60, 100, 100}, {}},
    };
    OneItem one;
    for (const Case& expected : cases) {
        one.renderer.SetThumbAlignment(expected.alignment);
        one.renderer.SetThumbSize(expected.size);
        // Without the reset, a piece that is not drawn would keep the rectangle of the case
        // before. That matters for size 400, where the picture takes the whole item and no caption
        // is left.
        one.renderer.thumb = one.renderer.caption = {};
        const QImage picture = one.picture();
        SCOPED_TRACE(testing::Message() << static_cast<int>(expected.alignment) << ", " << expected.size);
        EXPECT_EQ(one.renderer.thumb, expected.thumb);
        EXPECT_EQ(one.renderer.caption, expected.caption);
        EXPECT_EQ(picture.pixelColor(expected.thumb.topLeft()), QColor(Qt::red));
    }
    // Neither size is accepted, so the 400 of the last case stays.
    for (int size : {0, -100}) one.renderer.SetThumbSize(size);
    EXPECT_EQ(one.renderer.ThumbSize(), 400);
}

TEST(StandardItem, PicturesKeepTheirProportions) {
    struct Case {
        QSize picture;
        bool stretch;
        QRect thumb;
    };
    // The piece for the picture is 160 by 200. A picture of 80 by 40 is doubled only when
    // stretching is on, while 400 by 200 is shrunk to 160 by 80 in any case. One of 160 by 20
    // already has the full width and cannot grow without losing its proportions.
    const Case cases[] = {{{80, 40}, false, {40, 80, 80, 40}},
                          {{80, 40}, true, {0, 60, 160, 80}},
                          {{400, 200}, false, {0, 60, 160, 80}},
                          {{160, 20}, true, {0, 90, 160, 20}}};
    for (const Case& expected : cases) {
        OneItem one(expected.picture);
        one.renderer.SetStretchSmallThumb(expected.stretch);
        const QImage picture = one.picture();
        EXPECT_EQ(one.renderer.thumb, expected.thumb);
        EXPECT_EQ(picture.pixelColor(one.renderer.thumb.bottomRight()), QColor(Qt::red));
        EXPECT_NE(picture.pixelColor(one.renderer.thumb.topLeft() - QPoint(0, 1)), QColor(Qt::red));
    }
}

TEST(StandardItem, MarksWithoutASkin) {
    OneItem one;
    // (5, 5) is inside the item but beside the picture, which starts at (30, 50), so it shows the
    // background or the mark.
    const QColor ground = one.pixel(5, 5);
    one.selection().Select(0);
    EXPECT_EQ(one.pixel(5, 5), QColor(143, 143, 143));
    EXPECT_EQ(one.pixel(161, 5), ground);
    one.selection().SetFocusedItemIndex(0);
    // The focus frame stands outside the item, with x = 160 left free between them.
    EXPECT_EQ(one.pixel(161, 5), QColor(Qt::black));
    EXPECT_EQ(one.pixel(160, 5), ground);

    // A skin that doesn't know the prefix is like none.
    controls::Skin skin;
    one.setSkin(&skin);
    EXPECT_NE(one.pixel(5, 5), QColor(143, 143, 143));
    one.renderer.SetSkinPrefix("Unknown");
    EXPECT_EQ(one.pixel(5, 5), QColor(143, 143, 143));
}

TEST(StandardItem, SkinLeavesTheCaptionRoom) {
    controls::Skin skin;
    OneItem one;
    one.setSkin(&skin);
    one.picture();
    // The skin may take its borders from the caption's 20 pixels, but has to leave the height of a
    // line of text.
    EXPECT_GE(one.renderer.caption.height(), one.container->fontMetrics().height());
    EXPECT_TRUE(QRect(0, 200, 160, 20).contains(one.renderer.caption));
}

TEST(StandardItem, PictureThatTakesAllHeight) {
    controls::Skin skin;
    OneItem one({160, 200});
    one.setSkin(&skin);
    one.view->SetItemHeight(200);
    one.selection().Select(0);
    const QImage first = one.picture();
    EXPECT_NE(first.pixelColor(80, 3), first.pixelColor(250, 150));  // selected
    // Drawing everything again has to give the same image; a mark laid once more over the earlier
    // one would change it.
    one.container->Invalidate();
    EXPECT_EQ(one.picture(), first);
    EXPECT_EQ(one.renderer.caption, QRect());
}

TEST(StandardItem, SubItemsStandInTheirColumns) {
    ItemsWindow<UcpStackView> table({400, 100}, 1);
    NotingItemView renderer;
    UcpColumn columns[3];
    for (UcpColumn& column : columns) {
        column.SetWidth(100);
        table.view->GetColumns()->Add(&column);
    }
    columns[1].SetVisible(false);
    table.view->SetUseColumns(true);
    table.container->SetItemView(&renderer);
    renderer.SetLayout(UcpLayout::lColumns);
    static_cast<UcpStandardListItem*>(table.collection.GetItem(0))->SetSubItems({"one", "two"});
    table.picture();
    // The caption stands in column 0, starts 33 in and gets the other 67 of its 100. The hidden
    // column takes no room and gives no cell, so column 2 starts at 100 instead of 200.
    EXPECT_EQ(renderer.caption, QRect(33, 0, 67, 20));
    EXPECT_EQ(renderer.cells, std::vector{QRect(100, 0, 100, 20)});
}

}  // namespace
}  // namespace folioport::itemview
