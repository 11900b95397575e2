/*
 * Reads pixels of a painted list to check selection, view styles, missing pictures and custom
 * drawing. The only large picture is red and the only small one blue, so a colour tells which
 * image list was used. Other colours are compared with those of the skin.
 */
#include <array>

#include "app/controls/SkinColors.h"
#include "tests/app/mediacontrols/lists/ListWindow.h"

namespace folioport::mediacontrols {
namespace {

class StaticList : public testing::Test {
protected:
    StaticList() {
        large.Add(filled(Qt::red));
        small.Add(filled(Qt::blue, {16, 16}));
        list.view->SetSkinData(&skin);
        list.view->SetLargeImages(&large);
        list.view->SetSmallImages(&small);
        // An index of -1 appends, so "One" becomes item 0.
        for (const char* caption : {"One", "Two", "Three"}) list.view->InsertItem(-1, caption);
        list.view->setCurrentIndex(list.view->model()->index(0, 0));
    }

    // The view is given pointers to the skin and the image lists, so they stand before it and are
    // destroyed after it.
    controls::Skin skin;
    ImageList large, small;
    ListWindow<TStaticListView> list;
};

TEST_F(StaticList, FramesWhatIsSelected) {
    const controls::SkinColors& colors = skin.colors();
    // pictureOf points 20 pixels below the top of the cell, so this is 5 below it, where the frame
    // runs.
    const auto edge = [&](int index) { return list.at(list.pictureOf(index) - QPoint(0, 15)); };
    EXPECT_EQ(list.at(list.pictureOf(0)), QColor(Qt::red));
    EXPECT_EQ(edge(0), colors.accent);
    EXPECT_EQ(edge(1), colors.surface);
    list.view->SetIconBorder(true);
    EXPECT_EQ(edge(1), colors.selection);
    // Without the focus the selection is hidden, until SetHideSelection(false) brings it back in
    // the border colour.
    list.view->clearFocus();
    list.view->SetIconBorder(false);
    EXPECT_EQ(edge(0), colors.surface);
    list.view->SetHideSelection(false);
    EXPECT_EQ(edge(0), colors.border);
}

TEST_F(StaticList, DrawsEachStyle) {
    const auto colorsIn = [&](const QRect& cell) {
        const QImage picture = list.picture().copy(cell);
        std::array<bool, 3> found{};  // large picture, small picture, selection
        for (int y = 0; y < picture.height(); ++y)
            for (int x = 0; x < picture.width(); ++x) {
                const QColor color = picture.pixelColor(x, y);
                found[0] |= color == QColor(Qt::red);
                found[1] |= color == QColor(Qt::blue);
                found[2] |= color == skin.colors().selection;
            }
        return found;
    };
    using Found = std::array<bool, 3>;
    const std::pair<TViewStyle, Found> styles[] = {{vsIcon, {true, false, true}},
                                                   {vsSmallIcon, {false, false, false}},
                                                   {vsList, {false, true, true}},
                                                   {vsReport, {false, true, true}}};
    for (const auto& [style, expected] : styles) {
        list.view->SetViewStyle(style);
        const QRect cell = list.view->visualRect(list.view->model()->index(0, 0));
        // visualRect counts from the viewport, the picture from the window. The view sits at the
        // window's corner, so the viewport's position in the view is the whole difference.
        EXPECT_EQ(colorsIn(cell.translated(list.view->viewport()->pos())), expected) << style;
    }
    list.view->SetRowSelect(true);  // in the full width of the last style
    // Far to the right of the caption, where only a selection over the full row can reach.
    EXPECT_EQ(list.at({350, 8}), skin.colors().selection);
}

TEST_F(StaticList, ShowsNothingForAPictureThatIsMissing) {
    // The list holds one picture, so index 0 is valid, and -1 and 1 lie just outside on either
    // side.
    for (const int index : {-1, 1}) {
        list.view->GetItem(0)->SetImageIndex(index);
        EXPECT_EQ(list.at(list.pictureOf(0)), skin.colors().surface);
    }
    EXPECT_EQ(list.view->GetItem(-1), nullptr);
    EXPECT_EQ(list.view->GetItem(3), nullptr);
}

// The second image list dies while it is still set; the view must then paint the item without a
// picture.
TEST_F(StaticList, OutlivesItsPictures) {
    {
        ImageList others;
        others.Add(filled(Qt::green));
        list.view->SetLargeImages(&others);
        EXPECT_EQ(list.at(list.pictureOf(0)), QColor(Qt::green));
    }
    EXPECT_EQ(list.at(list.pictureOf(0)), skin.colors().surface);
}

TEST_F(StaticList, LetsAHandlerDrawAndDelete) {
    list.view->OnCustomDrawItem = [&](TStaticListView*, TStaticListItem* item, QPainter& painter, const QRect& rect,
                                      bool& drawsDefault) {
        drawsDefault = item->Caption() != "Two";
        if (!drawsDefault) painter.fillRect(rect, Qt::green);
    };
    EXPECT_EQ(list.at(list.pictureOf(0)), QColor(Qt::red));
    EXPECT_EQ(list.at(list.pictureOf(1)), QColor(Qt::green));
    // The handler clears the list while an item is being drawn and then reads that item, so its
    // deletion has to wait until the handler has returned.
    list.view->OnCustomDrawItem = [&](TStaticListView* view, TStaticListItem* item, QPainter&, const QRect&, bool&) {
        view->Clear();
        EXPECT_EQ(item->Caption(), "One");
    };
    // Grabbing the window paints it, which is what calls the handler.
    list.picture();
    EXPECT_EQ(list.view->GetCount(), 0);
}

}  // namespace
}  // namespace folioport::mediacontrols
