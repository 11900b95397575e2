/*
 * Tests how a container paints and how it is linked with its view, item view, collection, skin and
 * the shared animation manager. The paint tests count drawn items and compare pictures: the
 * container keeps its last picture and mends the part that has changed, and the result must equal
 * that of a full paint. The link tests move, exchange and destroy parts and check that nothing
 * stays linked to a part that has gone.
 */
#include <QCoreApplication>

#include <gtest/gtest.h>

#include "app/controls/DevicePixels.h"
#include "app/controls/Skin.h"
#include "app/itemview/animation/UcpAnimationManager.h"
#include "app/itemview/container/UcpInvalidateInfoItem.h"
#include "app/itemview/container/rectangles.h"
#include "app/itemview/views/UcpWrappedLineView.h"
#include "tests/app/itemview/views/ItemsWindow.h"

namespace folioport::itemview {
namespace {

/// Lines of two items of 50 × 50.
class Squares : public ItemsWindow<UcpWrappedLineView> {
public:
    explicit Squares(int items = 20) : ItemsWindow({100, 100}, items) {}

    /// How many items a paint draws.
    int drawn() {
        itemView.drawn = 0;
        picture();
        return itemView.drawn;
    }
    void change(int index) {
        auto* item = static_cast<UcpStandardListItem*>(collection.GetItem(index));
        item->SetCaption(item->Caption() + "!");
    }
    // Renders at a device pixel ratio without needing a screen that has it: 100 × 100 at 1.25
    // gives an image of 125 × 125.
    QImage pictureAt(qreal ratio) {
        QImage image((QSizeF(container->size()) * ratio).toSize(), QImage::Format_RGB32);
        image.setDevicePixelRatio(ratio);
        container->render(&image);
        return image;
    }
};

TEST(Container, PaintsOnlyWhatHasChanged) {
    Squares squares;
    EXPECT_EQ(squares.drawn(), 4);
    EXPECT_EQ(squares.drawn(), 0);
    squares.change(2);
    EXPECT_EQ(squares.drawn(), 1);
    squares.change(10);  // out of sight
    EXPECT_EQ(squares.drawn(), 0);
    // One changed item is mended alone, but two before the next paint lead to a full paint of the
    // four in sight.
    squares.change(0);
    squares.change(1);
    EXPECT_EQ(squares.drawn(), 4);
    squares.scrollTo(50);
    EXPECT_EQ(squares.drawn(), 4);

    const auto info = UcpInvalidateInfoItem::Create(3, squares.view->GetItemRect(3));
    // The first item after a paint is accepted; a further one before the next paint is refused,
    // and so is null.
    EXPECT_TRUE(squares.container->PartialInvalidate(info.get()));
    EXPECT_FALSE(squares.container->PartialInvalidate(info.get()));
    EXPECT_FALSE(squares.container->PartialInvalidate(nullptr));
}

TEST(Container, ARepaintedItemFitsInAtEveryRatio) {
    Squares squares;
    // 33 × 1.25 = 41.25, so edges of items fall between device pixels, where a mended item could
    // overlap a neighbour or leave a gap. Three items fit in a line, so the selected item 1 stands
    // right above item 4, which is changed.
    squares.view->SetItemWidth(33);
    squares.view->SetItemHeight(33);
    for (const qreal ratio : {1.0, 1.25, 1.5, 2.0}) {
        squares.pictureAt(ratio);
        squares.selection().Select(1);
        squares.pictureAt(ratio);
        squares.change(4);
        squares.itemView.drawn = 0;
        const QImage mended = squares.pictureAt(ratio);
        EXPECT_EQ(squares.itemView.drawn, 1);
        // Forces a full paint of the same state, to compare the mended picture with.
        squares.container->Invalidate();
        EXPECT_EQ(mended, squares.pictureAt(ratio)) << ratio;
    }
}

TEST(Container, IsSharpWhereverItStands) {
    // Lines of one device pixel show every one that is left out or drawn twice.
    class Striped : public ColourItemView {
    public:
        void DrawItem(UcpItem*, UcpDrawDescriptor* descriptor, UcpItemStateFlags) override {
            const QRect area = descriptor->GetDrawRect();
            const controls::DevicePixels pixels(descriptor->painter());
            const QRect device = pixels.map(area);
            for (int y = device.y(); y < bottomOf(device); ++y)
                descriptor->painter().fillRect(device.x(), y, device.width(), 1, y % 2 ? Qt::white : Qt::blue);
        }
    };
    Striped striped;
    Squares squares(4);
    squares.container->SetItemView(&striped);
    QWidget parent;
    parent.resize(200, 200);
    squares.container->setParent(&parent);
    // A widget is hidden by a change of parent, so it has to be shown again.
    squares.container->show();
    // Both places fall between device pixels: 10 × 1.25 = 12.5 and 13 × 1.25 = 16.25.
    for (const QPoint place : {QPoint(10, 10), QPoint(11, 13)}) {
        squares.container->move(place);
        for (const qreal ratio : {1.25, 1.5}) {
            QImage image((QSizeF(parent.size()) * ratio).toSize(), QImage::Format_RGB32);
            image.setDevicePixelRatio(ratio);
            parent.render(&image);
            // Looks down one column of the image, 20 pixels inside the container and from just
            // below its top edge. Its rows must alternate strictly, so each equals the first or
            // the second one.
            const int x = int((place.x() + 20) * ratio), top = int(place.y() * ratio) + 2;
            for (int y = top; y < top + 100; ++y)
                ASSERT_EQ(image.pixelColor(x, y),
                          QColor(y % 2 == top % 2 ? image.pixel(x, top) : image.pixel(x, top + 1)));
            // White is 0xFFFFFFFF and blue 0xFF0000FF, so they differ in red and green alone,
            // whichever comes first.
            ASSERT_EQ(image.pixel(x, top) ^ image.pixel(x, top + 1), 0xFFFF00u);  // blue and white
        }
    }
    // A parent deletes its children, but squares owns this one, and the parent is destroyed first.
    squares.container->setParent(nullptr);
}

TEST(Container, AChangeDuringAPaintLeadsToAnother) {
    class Restless : public ColourItemView {
    public:
        void DrawItem(UcpItem* item, UcpDrawDescriptor* descriptor, UcpItemStateFlags state) override {
            ColourItemView::DrawItem(item, descriptor, state);
            // True just once, at the first item of the first paint. That paint still completes its
            // 4 items, the next draws 4 again, and the one after it none.
            if (drawn == 1) Invalidate();
        }
    };
    Restless restless;
    Squares squares;
    squares.container->SetItemView(&restless);
    squares.picture();
    EXPECT_EQ(restless.drawn, 4);
    squares.picture();
    EXPECT_EQ(restless.drawn, 8);
    squares.picture();
    EXPECT_EQ(restless.drawn, 8);
}

TEST(Container, ALockedViewKeepsItsPicture) {
    Squares squares;
    const QImage before = squares.picture();
    squares.view->BeginUpdate();
    squares.collection.Clear();
    EXPECT_EQ(squares.picture(), before);
    squares.view->EndUpdate();
    EXPECT_NE(squares.picture(), before);

    // An unmatched end must not take the count below zero, or the next begin would not lock the
    // view.
    squares.view->EndUpdate();  // one too many
    squares.view->BeginUpdate();
    EXPECT_TRUE(squares.view->IsUpdatingLocked());
    squares.view->EndUpdate();

    // The collection goes away before its update has ended.
    UcpStandardListCollection other;
    // An open update of the collection locks its view. The exchange must undo that lock, and the
    // late end must not reach a view that is no longer linked.
    squares.collection.BeginUpdate();
    squares.container->SetCollection(&other);
    EXPECT_FALSE(squares.view->IsUpdatingLocked());
    squares.collection.EndUpdate();
    // The other way round: the collection is linked in the middle of its update, whose end must
    // leave the view unlocked.
    squares.collection.BeginUpdate();
    squares.container->SetCollection(&squares.collection);
    squares.collection.EndUpdate();
    EXPECT_FALSE(squares.view->IsUpdatingLocked());
}

TEST(Container, LinksAreMadeAndBrokenFromEitherSide) {
    UcpStandardListCollection collection;
    UcpStandardListItem item("1");
    collection.Add(&item);
    auto itemView = std::make_unique<ColourItemView>();
    auto view = std::make_unique<UcpWrappedLineView>();
    ViewWindow window({100, 100});
    // Without a view or a skin the container is plain grey with a black border.
    EXPECT_EQ(window.pixel(50, 50), QColor(127, 127, 127));
    EXPECT_EQ(window.pixel(0, 99), QColor(Qt::black));

    view->SetContainer(window.container.get());
    itemView->SetContainer(window.container.get());
    collection.AttachContainer(window.container.get());
    EXPECT_EQ(window.container->View(), view.get());
    EXPECT_EQ(window.pixel(10, 10), ColourItemView::colour(0, false));

    ViewWindow second({100, 100});
    // A view has one container at a time, so setting it here takes it from the first, whose scroll
    // bar stays visible but is disabled.
    second.container->SetView(view.get());
    EXPECT_EQ(view->Container(), second.container.get());
    EXPECT_FALSE(window.container->View());
    EXPECT_TRUE(window.container->VerticalScrollBar()->isVisible());
    EXPECT_FALSE(window.container->VerticalScrollBar()->isEnabled());
    second.container->SetItemView(itemView.get());
    second.container->SetCollection(&collection);
    EXPECT_EQ(second.pixel(10, 10), ColourItemView::colour(0, false));

    // A part that is destroyed removes itself from its container, which falls back to plain grey.
    itemView = nullptr;
    EXPECT_FALSE(second.container->ItemView());
    EXPECT_EQ(second.pixel(10, 10), QColor(127, 127, 127));
    view = nullptr;
    EXPECT_FALSE(second.container->View());
    second.container->resize(0, 0);
    second.picture();
}

TEST(Container, ColoursComeFromTheSkin) {
    // Declared before the container, so that it outlives it.
    controls::Skin skin(controls::SkinColors::dark());
    Squares squares(1);
    squares.container->SetSkinData(&skin);
    squares.view->SetSkinDataName("UcpItemView");
    // The single item covers 0 to 49 in both directions, so this point shows the ground of the
    // view.
    EXPECT_EQ(squares.pixel(80, 80), controls::SkinColors::dark().surface);
    skin.SetColors(controls::SkinColors::light());
    EXPECT_EQ(squares.pixel(80, 80), controls::SkinColors::light().surface);

    squares.container->clearFocus();
    // x 0 lies on the border, whose colour tells whether the container has the focus.
    const QColor unfocused = squares.pixel(0, 50);
    squares.container->setFocus();
    EXPECT_NE(squares.pixel(0, 50), unfocused);
    squares.container->SetView(nullptr);
    EXPECT_NE(squares.pixel(80, 80), QColor(127, 127, 127));
}

TEST(Container, OneAnimationManagerForAll) {
    auto first = std::make_unique<UcpContainer>(), second = std::make_unique<UcpContainer>();
    EXPECT_EQ(first->AnimationManager(), second->AnimationManager());
    // A QPointer turns null when its object is destroyed, which must happen with the last
    // container and not before.
    const QPointer manager = second->AnimationManager();
    first = nullptr;
    EXPECT_TRUE(manager);
    second = nullptr;
    EXPECT_FALSE(manager);
}

}  // namespace
}  // namespace folioport::itemview
