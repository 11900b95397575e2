/*
 * Tests controls drawn inside the items of a view, from their placement to mouse events and
 * colours. ItemsWithButton puts one button into a layout shared by all items and records what the
 * button raises, while the fixture joins it with a stack view and a window. Gestures go to the
 * window; the item view answers which layout lies under a point, and the events come back as
 * words. Because one button object serves several items, hover, press and click have to be kept
 * apart by item.
 */
#include <memory>
#include <string>

#include <gtest/gtest.h>

#include "app/controls/Skin.h"
#include "app/itemview/container/UcpDrawDescriptor.h"
#include "app/itemview/container/UcpItemView.h"
#include "app/itemview/model/UcpStandardListCollection.h"
#include "app/itemview/model/UcpStandardListItem.h"
#include "app/itemview/subcontrols/UcpScButton.h"
#include "app/itemview/views/UcpStackView.h"
#include "tests/app/itemview/ViewWindow.h"

namespace folioport::itemview {
namespace {

/// Draws a button at the right of each item, and notes what it raises.
class ItemsWithButton : public UcpItemView {
public:
    ItemsWithButton() {
        auto layout = std::make_shared<UcpScLayout>();
        button->SetAnchors(Qt::RightEdge);
        // In a window 200 wide, the 20 pixel button covers x 170 to 189.
        button->SetRightOffset(10);
        layout->Add(button);
        Layouts().Add(layout);
    }

    std::shared_ptr<UcpScButton> button = std::make_shared<UcpScButton>();
    std::string events;
    std::function<void()> onClick;

    void DrawItem(UcpItem*, UcpDrawDescriptor* descriptor, UcpItemStateFlags) override {
        Layouts().GetLayout(0)->Draw(descriptor);
    }
    int SubControlsGetActiveLayoutAt(const QPoint& point, QRect& area) override {
        // The area filled in is that of the item under the point, so the button is placed relative
        // to that item. Between or below items, -1 says there is no layout.
        return Container()->View()->GetItemAt(point.x(), point.y(), &area) ? 0 : -1;
    }
    void SubControlsOnEvent(const UcpScEventDescription* event) override {
        const auto* mouse = dynamic_cast<const UcpScMouseEventDescription*>(event);
        ASSERT_TRUE(mouse);
        EXPECT_EQ(mouse->SubControl, button.get());
        // Plain moves are left out, so the expected texts do not depend on how many arrive.
        if (mouse->EventKind == UcpScMouseEventDescription::ekMouseMove) return;
        // Indexed by the event kind, so the order must follow that enumeration.
        constexpr const char* names[] = {"down", "up", "move", "click", "double", "enter", "leave"};
        events += (events.empty() ? "" : " ") + std::string(names[mouse->EventKind]);
        // Comes last because the handler may destroy this object; no member is touched after it
        // returns.
        if (mouse->EventKind == UcpScMouseEventDescription::ekClick && onClick) onClick();
    }
};

class SubControls : public testing::Test {
protected:
    SubControls() {
        collection.SetAllowItemsDestroying(true);
        for (int i = 0; i < 3; ++i) collection.Add(new UcpStandardListItem);
        view.SetItemHeight(30);
        // Without spacing, item i starts at y = 30 * i, which puts the button centres at y 15 and
        // 45.
        view.SetLineSpacing(0);
        window.container->SetCollection(&collection);
        window.container->SetView(&view);
        window.container->SetItemView(items.get());
    }

    /// What the buttons raise while `gesture` runs.
    std::string during(const std::function<void()>& gesture) {
        items->events.clear();
        gesture();
        return items->events;
    }
    QColor colorAt(const QPoint& point) { return window.picture().pixelColor(point); }

    static constexpr QPoint first{180, 15}, second{180, 45}, beside{100, 15};

    // Members are destroyed in reverse, so the window goes first, while the item view, view and
    // collection its container uses still exist.
    UcpStandardListCollection collection;
    UcpStackView view;
    std::unique_ptr<ItemsWithButton> items = std::make_unique<ItemsWithButton>();
    ViewWindow window{{200, 120}};
};

TEST(SubControl, Place) {
    constexpr Qt::Edges none, all = Qt::LeftEdge | Qt::TopEdge | Qt::RightEdge | Qt::BottomEdge;
    const struct {
        Qt::Edges anchors;
        // Negative values are percentages of the area: -10 gives 10 of 100 across and 3 of 30
        // down. -29 and -57 need care, since 0.29 * 100 falls just short of 29 in floating point
        // and would be cut to 28. Downwards, 29 percent of 30 is 8.7 and becomes 8.
        int offset, width, height;
        // Without anchors the control is centred, 1000 + (100 - 20) / 2 = 1040, and offsets are
        // ignored. Opposite anchors override the size: 100 - 5 - 5 = 90. A control that is too
        // large is limited to the area, and offsets that cross leave it empty.
        QRect expected;
    } cases[] = {
        {none, 7, 20, 20, {1040, 5, 20, 20}},
        {all, 5, 20, 20, {1005, 5, 90, 20}},
        {Qt::LeftEdge | Qt::TopEdge, -10, -50, -50, {1010, 3, 50, 15}},
        {Qt::LeftEdge | Qt::TopEdge, -29, -57, -50, {1029, 8, 57, 15}},
        {Qt::RightEdge | Qt::BottomEdge, 5, 20, 20, {1075, 5, 20, 20}},
        {none, 0, 500, 500, {1000, 0, 100, 30}},
        {all, 70, 20, 20, {1070, 30, 0, 0}},
    };
    for (const auto& [anchors, offset, width, height, expected] : cases) {
        UcpSubControl control;
        control.SetAnchors(anchors);
        control.SetLeftOffset(offset);
        control.SetTopOffset(offset);
        control.SetRightOffset(offset);
        control.SetBottomOffset(offset);
        control.SetWidth(width);
        control.SetHeight(height);
        EXPECT_EQ(control.GetControlRect({1000, 0, 100, 30}), expected);
        EXPECT_TRUE(control.GetControlRect({1000, 0, 0, 30}).isEmpty());
    }
}

TEST_F(SubControls, Click) {
    // Without a move before it, as after a scroll or on a touch screen.
    EXPECT_EQ(during([&] { window.click(first); }), "down up click");
    // The same button object is left in one item and entered in the next.
    EXPECT_EQ(during([&] { window.move(second); }), "leave enter");
    EXPECT_EQ(during([&] {
                  window.press(second);
                  window.move(beside);
                  window.release(beside);
              }),
              "down leave up");
    // One button serves all items, but a click stays in its own.
    EXPECT_EQ(during([&] {
                  window.press(first);
                  window.release(second);
              }),
              "down up");
    EXPECT_EQ(during([&] { window.doubleClick(first); }), "down up click down up click");
    // A disabled button still reports down and up, but no click.
    items->button->SetEnabled(false);
    EXPECT_EQ(during([&] { window.click(first); }), "down up");
}

TEST_F(SubControls, APressWithoutReleaseEnds) {
    window.press(first);
    EXPECT_EQ(view.CaptureOwner(), items.get());
    EXPECT_EQ(during([&] {
                  // Hiding the container ends the capture without an event, and the late release
                  // finds nothing to finish.
                  window.container->hide();
                  window.container->show();
              }),
              "");
    EXPECT_EQ(view.CaptureOwner(), nullptr);
    EXPECT_FALSE(items->SubControlCaptured());
    EXPECT_EQ(during([&] { window.release(first); }), "");
}

TEST_F(SubControls, AClickMayDestroyAll) {
    items->onClick = [&] {
        // The layout and the view's own member both hold the button, so both let go here, before
        // the container and the item view that are still handling the click.
        items->Layouts().Clear();
        items->button.reset();
        window.container.reset();
        items.reset();
    };
    window.click(first);
    EXPECT_FALSE(items);
}

TEST_F(SubControls, Look) {
    // A corner of the first button: 20 × 20 pixels at (170, 5).
    constexpr QPoint edge{170, 5}, face{173, 8};
    EXPECT_EQ(colorAt(edge), QColor(Qt::black));
    EXPECT_EQ(colorAt(face), QColor(128, 128, 128));

    controls::Skin skin;
    window.container->SetSkinData(&skin);
    view.SetSkinDataName("UcpItemView");
    items->SetSkinDataName("UcpItemView");
    for (const controls::SkinColors& colors : controls::SkinColors::all()) {
        skin.SetColors(colors);
        // The previous round ended with the pointer on the button, so it has to leave before the
        // plain face can be seen.
        window.move(beside);
        EXPECT_EQ(colorAt(face), colors.buttonFace);
        window.move(first);
        EXPECT_EQ(colorAt(face), colors.hover);
        window.press(first);
        EXPECT_EQ(colorAt(face), colors.selection);
        // The second item's button stays plain while the first is pressed, although one object
        // draws both.
        EXPECT_EQ(colorAt(face + QPoint(0, 30)), colors.buttonFace);
        window.release(first);
        EXPECT_EQ(colorAt(face), colors.hover);
    }
    // The skin is local and dies before the fixture's window, so the container must let go of it
    // first.
    window.container->SetSkinData(nullptr);
}

}  // namespace
}  // namespace folioport::itemview
