/*
 * Checks how an item caches its rendering, reacts to selection, and copes with handlers that draw
 * in its place or delete it. The fixture's param connects the item to its events and counts the
 * redraws it asks for. The item counts its own renderings, so a test can draw several times and
 * tell a reused picture from a new one.
 */
#include <QWidget>

#include <gtest/gtest.h>

#include "app/mediacontrols/timeline/items/TDorvDrawItem3.h"

namespace folioport::mediacontrols {

namespace {

// Its rectangle spans pixels 10 to 29 in both directions. The counter belongs to the fixture, so
// it can still be read after the item is deleted.
class Item : public TDorvDrawItem3 {
public:
    explicit Item(int& renderings)
        : TDorvDrawItem3(selectionItem, QStringLiteral("DorvSelection")), renderings_(renderings) {}

    QRect DrawRect() const override { return rect_; }
    void SetDrawRect(const QRect& rect) override { rect_ = rect; }
    QRect GetItemRect() const override { return rect_; }
    int HitTest(const QPoint&, TDorvDrawItem3*) override { return 0; }
    int MouseDown(Qt::MouseButton, Qt::KeyboardModifiers, int, int) override { return 0; }
    int MouseUp(Qt::MouseButton, Qt::KeyboardModifiers, int, int) override { return 0; }
    int MouseMove(Qt::KeyboardModifiers, int, int, bool&) override { return 0; }

protected:
    QRect GetRectForPaint() const override { return rect_; }
    void DrawItem(QPainter& painter, const QRect& rect) override {
        ++renderings_;
        DrawItemRect(painter, Qt::red, rect);
    }

private:
    QRect rect_{10, 10, 20, 20};
    int& renderings_;
};

/// An item in a container of 100 by 100 pixels.
class DrawItem : public testing::Test {
protected:
    DrawItem() {
        owner.resize(100, 100);
        param.Owner = param.Sender = &owner;
        param.Events = &events;
        param.OnRedraw = [&](TDorvDrawItem3*) { ++redraws; };
        item->Param = &param;
    }

    // A ratio of 1.5 gives 150 by 150 device pixels, while the painter still works in the 100 by
    // 100 units of the container.
    QImage draw(qreal ratio = 1) {
        QImage picture(QSize(100, 100) * ratio, QImage::Format_RGB32);
        picture.setDevicePixelRatio(ratio);
        picture.fill(Qt::white);
        QPainter painter(&picture);
        item->Draw(painter);
        return picture;
    }

    QWidget owner;
    TimelineEvents events;
    TDorvTimeLineParam3 param;
    int renderings = 0, redraws = 0;
    // Declared last and so destroyed first, while the param, events and counter that it refers to
    // still exist.
    std::unique_ptr<Item> item = std::make_unique<Item>(renderings);
};

}  // namespace

TEST_F(DrawItem, IsRenderedOnceForEachChange) {
    const QImage first = draw();
    EXPECT_EQ(first.pixelColor(10, 10), Qt::red);
    EXPECT_EQ(first.pixelColor(29, 29), Qt::red);
    EXPECT_EQ(first.pixelColor(30, 30), Qt::white);
    item->SetDrawRect({50, 40, 20, 20});
    EXPECT_EQ(draw().pixelColor(69, 59), Qt::red);
    EXPECT_EQ(renderings, 1) << "another place";
    item->SetDrawRect({50, 40, 21, 20});
    draw();
    EXPECT_EQ(renderings, 2) << "another size";
    // pixelColor() takes device pixels: the item's corner at 50, 40 lies at 75, 60 when multiplied
    // by 1.5.
    EXPECT_EQ(draw(1.5).pixelColor(75, 60), Qt::red);
    EXPECT_EQ(renderings, 3) << "another screen";
    item->SetDrawRect({52, 41, 21, 20});
    draw(1.5);
    EXPECT_EQ(renderings, 3);
    item->SetCaption("caption");
    // Setting the same caption again asks for no redraw, so the count stays at 1.
    item->SetCaption("caption");
    EXPECT_EQ(redraws, 1);
    draw(1.5);
    EXPECT_EQ(renderings, 4);
    // From -50 with a width of 20 the item ends left of 0, outside the container, so its picture
    // may be dropped and drawing it renders nothing.
    item->SetDrawRect({-50, 40, 20, 20});
    draw(1.5);
    param.dropHiddenPictures();
    EXPECT_FALSE(item->hasPicture());
    EXPECT_EQ(renderings, 4) << "out of view";
}

TEST_F(DrawItem, IsSelectedOnlyWhileItIsEnabled) {
    int selections = 0;
    param.OnItemSelect = [&](TDorvDrawItem3*) { ++selections; };
    item->SetSelected(true);
    EXPECT_EQ(selections, 1);
    item->SetEnabled(false);
    // Restarted after disabling, so that the count covers just the two calls below.
    redraws = 0;
    item->SetSelected(false);
    item->SetSelected(true);
    EXPECT_FALSE(item->Selected());
    EXPECT_EQ(redraws, 0);
    EXPECT_EQ(selections, 1);
}

TEST_F(DrawItem, HandlersDrawOrDeleteIt) {
    events.OnBeginDraw = [](QWidget*, TDorvDrawItem3*, QPainter& painter, const QRect& rect, bool& accept) {
        painter.fillRect(rect, Qt::blue);
        // Refusing leaves the handler's blue in place and keeps OnEndDraw from being called.
        accept = false;
    };
    events.OnEndDraw = [](QWidget*, TDorvDrawItem3*, QPainter&, const QRect&) { FAIL() << "refused"; };
    EXPECT_EQ(draw().pixelColor(15, 15), Qt::blue);

    item->RedrawMe();
    events.OnBeginDraw = [&](QWidget*, TDorvDrawItem3*, QPainter&, const QRect&, bool&) {
        // Runs while Draw() is still at work on this very item. The move empties the fixture's
        // pointer.
        TDorvDrawItem3::release(std::move(item));
    };
    QPixmap target(100, 100);
    QPainter painter(&target);
    item->Draw(painter);
    EXPECT_FALSE(item);
    // The counter isn't reset in between, so this is the total of both draws.
    EXPECT_EQ(renderings, 1);
}

}  // namespace folioport::mediacontrols
