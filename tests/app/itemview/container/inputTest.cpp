/*
 * Tests what mouse, keys and menus do in a container with items: selecting by click and by rubber
 * band, dragging to another container, hints, focus and context menus. A press followed by moves
 * becomes a click, a band or a drag, depending on where it begins and how far it goes; several
 * tests break this sequence off and check that no capture or band is left. Others destroy the
 * container and its parts from inside their own handlers, or leave parts out.
 */
#include <QDialog>
#include <QMenu>
#include <QPushButton>
#include <QToolTip>

#include <gtest/gtest.h>

#include "app/itemview/animation/UcpAnimationManager.h"
#include "app/itemview/container/UcpDragControlObject.h"
#include "app/itemview/views/UcpWrappedLineView.h"
#include "tests/app/itemview/views/ItemsWindow.h"

namespace folioport::itemview {
namespace {

using Indices = std::vector<int>;

/// Lines of three items of 50 × 50, with some room beside them.
class Items : public ItemsWindow<UcpWrappedLineView> {
public:
    // Three items take 150 of the 180 pixels, so a point at x 170 hits none of them.
    explicit Items(int items = 9) : ItemsWindow({180, 200}, items) {
        selection().SetMultiSelect(true);
        view->OnClick = [this](UcpView*, Qt::MouseButton, Qt::KeyboardModifiers, int, int) { ++clicks; };
        picture();
    }
    static QPoint at(int index) { return {index % 3 * 50 + 25, index / 3 * 50 + 25}; }
    static constexpr QPoint nowhere{170, 25};
    // Reads what is painted, which may differ from selected(): a band shows its effect before it
    // changes the selection.
    bool looksSelected(int index) { return pixel(at(index).x(), at(index).y()) == ColourItemView::colour(index, true); }

    int clicks = 0;
};

TEST(Selecting, ByClicks) {
    const auto control = Qt::ControlModifier;
    struct Click {
        QPoint point;
        Qt::KeyboardModifiers modifiers = {};
        Qt::MouseButton button = Qt::LeftButton;
    };
    // pressed is the selection after the press, released the one after the release. Where they
    // differ, the decision waits: a press on item 2 of {1, 2} keeps both, and the release without
    // a drag leaves {2}. The right button keeps several items selected. Without allowClear a
    // single selection cannot become empty, but a click beside the items still clears a multiple
    // one.
    const struct {
        const char* what;
        bool isMultiSelect, allowClear;
        Indices before;
        Click click;
        Indices pressed, released;
    } cases[] = {
        {"another", true, true, {1, 2}, {Items::at(4)}, {4}, {4}},
        {"one of several", true, true, {1, 2}, {Items::at(2)}, {1, 2}, {2}},
        {"one of several, right", true, true, {1, 2}, {Items::at(2), {}, Qt::RightButton}, {1, 2}, {1, 2}},
        {"another, right", true, true, {1, 2}, {Items::at(4), {}, Qt::RightButton}, {4}, {4}},
        {"one more", true, false, {1, 2}, {Items::at(4), control}, {1, 2, 4}, {1, 2, 4}},
        {"one less", true, false, {1, 2}, {Items::at(2), control}, {1}, {1}},
        {"beside", true, false, {1, 2}, {Items::nowhere}, {1, 2}, {}},
        {"beside with Ctrl", true, false, {1, 2}, {Items::nowhere, control}, {1, 2}, {1, 2}},
        {"single: Ctrl", false, true, {1}, {Items::at(1), control}, {}, {}},
        {"single: Ctrl, not allowed", false, false, {1}, {Items::at(1), control}, {1}, {1}},
        {"single: beside", false, true, {1}, {Items::nowhere}, {1}, {}},
        {"single: beside, not allowed", false, false, {1}, {Items::nowhere}, {1}, {1}},
    };
    for (const auto& [what, isMultiSelect, allowClear, before, click, pressed, released] : cases) {
        // Made anew for each case, so no selection or count is carried over.
        Items items;
        items.selection().SetMultiSelect(isMultiSelect);
        items.view->SetAllowSelectionClear(allowClear);
        for (const int index : before) items.selection().Select(index);
        items.press(click.point, click.modifiers, click.button);
        EXPECT_EQ(items.selected(), pressed) << what;
        items.release(click.point, click.modifiers, click.button);
        EXPECT_EQ(items.selected(), released) << what;
        EXPECT_EQ(items.clicks, 1) << what;
    }
}

TEST(Selecting, ADoubleClickIsOnlyOfTheLeftButton) {
    Items items;
    int doubleClicks = 0;
    items.view->OnDblClick = [&](auto...) { ++doubleClicks; };
    // The left button is released twice here, yet this counts as one click and one double click.
    // With the right button the second press is an ordinary one, so two more clicks make 3.
    items.doubleClick(Items::at(4));
    EXPECT_EQ(doubleClicks, 1);
    EXPECT_EQ(items.clicks, 1);
    items.doubleClick(Items::at(4), Qt::RightButton);
    EXPECT_EQ(doubleClicks, 1);
    EXPECT_EQ(items.clicks, 3);
}

TEST(Selecting, ABandBeginsAfterSixPixels) {
    Items items;
    items.press(Items::nowhere);
    items.move(Items::nowhere - QPoint(5, 0));
    items.move({140, 60});
    items.picture();
    EXPECT_TRUE(items.looksSelected(2));
    EXPECT_TRUE(items.looksSelected(5));
    EXPECT_FALSE(items.looksSelected(1));
    EXPECT_EQ(items.selected(), Indices());  // only at its end
    items.release({140, 60});
    EXPECT_EQ(items.selected(), (Indices{2, 5}));
    EXPECT_EQ(items.view->CaptureOwner(), nullptr);

    // Each direction is measured alone, so 5 and 5 together are still a click, and one beside the
    // items clears the selection.
    items.drag(Items::nowhere, Items::nowhere - QPoint(5, 5));
    EXPECT_EQ(items.selected(), Indices());  // that was a click
}

TEST(Selecting, AControlBandTogglesAndScrolls) {
    Items items(3000);
    // The press below lies on item 1, where a move could otherwise drag the item instead of
    // drawing a band.
    items.view->SetAllowDragDrop(false);
    items.selection().Select(1);
    items.selection().Select(2);
    items.press({60, 10}, Qt::ControlModifier);
    items.selection().Select(1);  // the press itself has toggled it
    // The band covers items 1, 2, 4 and 5 and reverses each of them: 1 and 2 go off, 4 and 5 come
    // on.
    items.move({140, 60}, Qt::ControlModifier);
    EXPECT_FALSE(items.looksSelected(1));
    EXPECT_FALSE(items.looksSelected(2));
    EXPECT_TRUE(items.looksSelected(4));
    // This is 3000 pixels below the window. The view scrolls by animation while the mouse stays
    // there, and reaches the end of its 1000 lines within 200 milliseconds.
    items.move({140, 3200}, Qt::ControlModifier);
    items.container->AnimationManager()->Advance(200);
    items.picture();
    EXPECT_EQ(items.position(), 1000 * 50 - 200 + 1);
    items.release({140, 3200}, Qt::ControlModifier);
    // The band has reversed two columns of 1000 lines. Items 1 and 2 were selected before and go
    // off, so 1998 are left.
    EXPECT_EQ(items.selection().GetCount(), 2 * 1000 - 2);
    EXPECT_FALSE(items.selection().IsSelected(1));
    EXPECT_TRUE(items.selection().IsSelected(2999));
    // The release ends the scrolling, so after a while nothing may keep the timer running.
    items.container->AnimationManager()->Advance(1000);
    EXPECT_FALSE(items.container->AnimationManager()->Timer().Enabled());
}

/// What a container hears of a drag, with its name.
void record(std::vector<std::string>& events, UcpContainer& container, const std::string& name) {
    using enum UcpDragState;
    container.OnStartDrag = [&events, name](UcpContainer*, UcpDragControlObject*) {
        events.push_back(name + " start");
    };
    // Moves are left out, so the list does not depend on how many there are. Only the container
    // named "target" accepts, so a drag over the source is not accepted.
    container.OnDragOver = [&events, name](UcpContainer*, UcpContainer*, int, int, UcpDragState state, bool& accept) {
        if (state != dsDragMove) events.push_back(name + (state == dsDragEnter ? " enter" : " leave"));
        accept = name == "target";
    };
    container.OnDragDrop = [&events, name](UcpContainer*, UcpContainer*, int x, int y) {
        events.push_back(name + " drop " + std::to_string(x) + "," + std::to_string(y));
    };
    // A null target means that the drag ended without a drop.
    container.OnEndDrag = [&events, name](UcpContainer*, UcpContainer* target, int, int) {
        events.push_back(name + (target ? " end" : " cancelled"));
    };
}

// Fills the drag window with a colour that depends on the item and on whether a drop is accepted,
// so one pixel tells both.
class DraggedItemView : public ColourItemView {
public:
    QSize GetDraggedItemsWindowSize(int) override { return {40, 40}; }
    void DrawDragInfo(UcpDrawDescriptor* descriptor, bool accepted, int&, const QRect&, int index) override {
        descriptor->painter().fillRect(descriptor->GetDrawRect(), colour(index, accepted));
    }
};

// Finds the drag window by the size that DraggedItemView gives it; the containers in the test are
// larger. Null means that none is shown.
QWidget* dragWindow() {
    for (QWidget* window : QApplication::topLevelWidgets())
        if (window->isVisible() && window->size() == QSize(40, 40)) return window;
    return nullptr;
}

TEST(Dragging, ToAnotherContainer) {
    DraggedItemView itemView;
    Items source;
    source.container->SetItemView(&itemView);
    source.view->SetAllowShowDragInfo(true);
    // The windows stand apart, one from 0 and one from 400, so a point on the screen lies in no
    // more than one of them.
    source.container->move(0, 0);
    ViewWindow target({100, 100});
    target.container->move(400, 0);
    std::vector<std::string> events;
    record(events, *source.container, "source");
    record(events, *target.container, "target");

    const QPoint start = Items::at(4);
    source.press(start);
    // 5 pixels in both directions do not start a drag yet; 6 in one direction do.
    source.move(start + QPoint(5, 5));
    EXPECT_FALSE(source.container->DragObject());
    source.move(start + QPoint(6, 0));
    ASSERT_TRUE(source.container->DragObject());
    ASSERT_TRUE(dragWindow());
    EXPECT_EQ(dragWindow()->grab().toImage().pixelColor(20, 20), ColourItemView::colour(4, false));
    // The source receives the moves until the release, so a point over the target has to be
    // converted to the source's coordinates.
    const QPoint drop = target.container->mapToGlobal(QPoint(10, 20));
    source.move(source.container->mapFromGlobal(drop));
    EXPECT_TRUE(source.container->DragObject()->Accepted());
    // The drag window is centred on the mouse: half of its 40 pixels lie to the left of it and
    // half above.
    EXPECT_EQ(dragWindow()->geometry().topLeft(), drop - QPoint(20, 20));
    EXPECT_EQ(dragWindow()->grab().toImage().pixelColor(20, 20), ColourItemView::colour(4, true));
    source.release(source.container->mapFromGlobal(drop));
    EXPECT_FALSE(dragWindow());
    // The drag begins over the source, which is therefore entered and left before the target. The
    // target gets the drop, in its own coordinates, before the source hears of the end.
    EXPECT_EQ(events, (std::vector<std::string>{"source start", "source enter", "source leave", "target enter",
                                                "target drop 10,20", "source end"}));
    EXPECT_EQ(source.clicks, 0);

    events.clear();
    source.press(start);
    source.move(start + QPoint(0, 6));
    // Escape ends the drag with a leave and no target, and the release that follows must add no
    // event.
    source.key(Qt::Key_Escape);
    source.release(start);
    EXPECT_EQ(events, (std::vector<std::string>{"source start", "source enter", "source leave", "source cancelled"}));
    // An override cursor that is left behind would show in the whole application.
    EXPECT_FALSE(QApplication::overrideCursor());
}

TEST(Input, ThePressEndsWhenTheReleaseNeverComes) {
    const struct {
        const char* what;
        void (*interrupt)(Items&);
    } cases[] = {
        {"hidden", [](Items& items) { items.container->hide(); }},
        {"a menu",
         [](Items& items) {
             // popup() returns at once, and so does show() of the dialog below. Each local is gone
             // when its function ends, so its opening alone must end the press.
             QMenu menu;
             menu.addAction("one");
             menu.popup(items.container->mapToGlobal(QPoint(0, 0)));
         }},
        {"a dialog",
         [](Items& items) {
             QDialog dialog(items.container.get());
             dialog.setModal(true);
             dialog.show();
         }},
        {"taken by somebody", [](Items& items) { items.forgetButtons(), items.move(Items::at(5)); }},
        {"taken by somebody, then another press",
         [](Items& items) {
             // The lost release is noticed at a new press here, and not at a move as in the case
             // before. The new click is a real one and is taken off the count, so that 0 still
             // means that the old press gave none.
             items.forgetButtons();
             items.click(Items::at(8));
             --items.clicks;
         }},
    };
    for (const auto& [what, interrupt] : cases) {
        Items items;
        // Leaves a band open over items 2 and 5. Each interruption must take away the capture and
        // the band, and report no click.
        items.press(Items::nowhere);
        items.move({140, 60});
        EXPECT_TRUE(items.view->CaptureOwner());
        interrupt(items);
        EXPECT_FALSE(items.view->CaptureOwner()) << what;
        EXPECT_FALSE(items.looksSelected(2)) << what;
        EXPECT_EQ(items.clicks, 0) << what;
    }
}

TEST(Input, DisablingEndsThePress) {
    Items items;
    items.press(Items::at(4));
    // A disabled widget gets no more mouse events from Qt. The press is finished as if by a
    // release and counts as a click, unlike when the container is hidden.
    items.container->setEnabled(false);
    EXPECT_EQ(items.clicks, 1);
    EXPECT_FALSE(items.view->CaptureOwner());
    // The capture was already free. It can still be taken after this, and while it has an owner
    // another one is refused.
    items.view->ReleaseCapture();  // one too many
    EXPECT_TRUE(items.view->SetCapture(items.view.get()));
    EXPECT_FALSE(items.view->SetCapture(&items.itemView));
}

TEST(Input, AMenuOpensAtTheRelease) {
    Items items;
    QMenu menu;
    menu.addAction("one");
    items.container->SetPopupMenu(&menu);
    items.press(Items::at(4), {}, Qt::RightButton);
    // On some platforms this event comes with the press. The container must pass over it, since
    // the menu opens with the release.
    QContextMenuEvent byMouse(QContextMenuEvent::Mouse, Items::at(4), {});
    QApplication::sendEvent(items.container.get(), &byMouse);
    EXPECT_FALSE(menu.isVisible());
    items.release(Items::at(4), {}, Qt::RightButton);
    EXPECT_TRUE(menu.isVisible());
    EXPECT_EQ(items.selected(), Indices{4});
    menu.hide();

    // A request by key has no release to wait for, so the menu opens at once.
    QContextMenuEvent byKey(QContextMenuEvent::Keyboard, Items::at(4), {});
    QApplication::sendEvent(items.container.get(), &byKey);
    EXPECT_TRUE(menu.isVisible());
    menu.hide();
    // Setting handled keeps the container from opening its own menu.
    items.container->OnContextPopup = [](UcpContainer*, const QPoint&, bool& handled) { handled = true; };
    items.click(Items::at(4), {}, Qt::RightButton);
    EXPECT_FALSE(menu.isVisible());
}

TEST(Input, KeysAndCursorOfTheItemView) {
    class Editor : public ColourItemView {
    public:
        // Handles F2 alone, but records each key that it is given.
        void KeyDown(Qt::Key key, bool& handled) override { handled = key == Qt::Key_F2, keys.push_back(key); }
        void OnKillFocus() override { isEditing = false; }
        std::vector<Qt::Key> keys;
        bool isEditing = false;
    };
    Editor editor;
    editor.SetCursor(Qt::PointingHandCursor);
    Items items;
    items.container->SetItemView(&editor);
    std::vector<Qt::Key> unhandled;
    items.container->OnKeyDown = [&](UcpContainer*, Qt::Key key, bool&) { unhandled.push_back(key); };

    items.click(Items::at(0));
    // The view uses Right itself, moving the selection from 0 to 1, and the item view is not told.
    // F2 stops at the item view, while F3 goes on to the container's handler.
    items.key(Qt::Key_Right);
    items.key(Qt::Key_F2);
    items.key(Qt::Key_F3);
    EXPECT_EQ(items.selected(), Indices{1});
    EXPECT_EQ(editor.keys, (std::vector{Qt::Key_F2, Qt::Key_F3}));
    EXPECT_EQ(unhandled, std::vector{Qt::Key_F3});

    editor.isEditing = true;
    // While the item view has the focus, Right no longer moves the selection.
    editor.SetFocused();
    items.key(Qt::Key_Right);
    EXPECT_EQ(items.selected(), Indices{1});
    // Gives the focus back, which calls OnKillFocus, and Right works in the view again.
    editor.RestoreFocus();
    EXPECT_FALSE(editor.isEditing);
    items.key(Qt::Key_Right);
    EXPECT_EQ(items.selected(), Indices{2});
}

TEST(Input, HintsArePlainText) {
    class Hinted : public ColourItemView {
    public:
        QString GetHintText(int, int) override { return "<b>a</b> & b"; }
    };
    Hinted hinted;
    Items items;
    items.container->SetItemView(&hinted);
    items.move(Items::at(4));
    items.container->AnimationManager()->Advance(400);
    // Even a move of one pixel starts the delay again. 400 + 400 milliseconds therefore show
    // nothing, while 400 + 160 = 560 after this move are enough.
    items.move(Items::at(4) + QPoint(1, 0));
    items.container->AnimationManager()->Advance(400);
    EXPECT_FALSE(QToolTip::isVisible());
    items.container->AnimationManager()->Advance(160);
    ASSERT_TRUE(QToolTip::isVisible());
    // The tool tip text is markup, so the characters <, > and & must be escaped to appear as they
    // are.
    EXPECT_TRUE(QToolTip::text().contains("&lt;b&gt;a&lt;/b&gt; &amp; b"));
    items.container->AnimationManager()->Advance(5000);
    EXPECT_FALSE(items.container->AnimationManager()->Timer().Enabled());
}

TEST(Input, AHandlerMayDestroyEverything) {
    using View = UcpWrappedLineView;
    struct Parts {
        std::unique_ptr<UcpStandardListCollection> collection = std::make_unique<UcpStandardListCollection>();
        std::unique_ptr<ColourItemView> itemView = std::make_unique<ColourItemView>();
        std::unique_ptr<View> view = std::make_unique<View>();
        ViewWindow window{{200, 200}};

        Parts() {
            collection->SetAllowItemsDestroying(true);
            for (int i = 0; i < 100; ++i) collection->Add(new UcpStandardListItem("item"));
            window.container->SetCollection(collection.get());
            window.container->SetItemView(itemView.get());
            window.container->SetView(view.get());
            window.picture();
        }
        // This is the only container here, so the shared animation manager goes with it, even in
        // the middle of its own Advance.
        void destroy() { collection = nullptr, window.container = nullptr, view = nullptr, itemView = nullptr; }
    };
    // hook sets a handler that destroys everything, and act brings about its call. The handler is
    // reached by a different path in each case, and the code that called it must not touch the
    // destroyed objects when it returns.
    const struct {
        void (*hook)(Parts&);
        void (*act)(ViewWindow&);
    } cases[] = {
        {[](Parts& parts) { parts.view->OnClick = [&](auto...) { parts.destroy(); }; },
         [](ViewWindow& window) {
             window.click({20, 20});
         }},
        {[](Parts& parts) { parts.view->OnClick = [&](auto...) { parts.destroy(); }; },
         [](ViewWindow& window) {
             window.click({20, 20}, {}, Qt::RightButton);
         }},
        {[](Parts& parts) { parts.view->OnSelectionChange = [&](auto...) { parts.destroy(); }; },
         [](ViewWindow& window) {
             // The selection already changes at the press, so no release is needed.
             window.press({20, 20});
         }},
        {[](Parts& parts) { parts.view->OnSelectionChange = [&](auto...) { parts.destroy(); }; },
         [](ViewWindow& window) { window.key(Qt::Key_Down); }},
        {[](Parts& parts) { parts.view->OnDblClick = [&](auto...) { parts.destroy(); }; },
         [](ViewWindow& window) {
             window.doubleClick({20, 20});
         }},
        {[](Parts& parts) { parts.view->OnIdle = [&](auto...) { parts.destroy(); }; },
         [](ViewWindow& window) { window.container->AnimationManager()->Advance(1000); }},
        {[](Parts& parts) { parts.view->OnScrollOffsetsChanged = [&](auto...) { parts.destroy(); }; },
         [](ViewWindow& window) {
             // The wheel only starts the scrolling, and the offsets change in the ticks of
             // Advance, so the container still exists for the next call.
             window.wheel(-120);
             window.container->AnimationManager()->Advance(1000);
         }},
        {[](Parts& parts) { parts.window.container->OnContextPopup = [&](auto&&...) { parts.destroy(); }; },
         [](ViewWindow& window) {
             window.click({20, 20}, {}, Qt::RightButton);
         }},
        {[](Parts& parts) { parts.window.container->OnStartDrag = [&](auto...) { parts.destroy(); }; },
         [](ViewWindow& window) {
             window.drag({20, 20}, {60, 60});
         }},
        {[](Parts& parts) { parts.window.container->OnDragOver = [&](auto&&...) { parts.destroy(); }; },
         [](ViewWindow& window) {
             window.drag({20, 20}, {60, 60});
         }},
        {[](Parts& parts) { parts.window.container->OnEndDrag = [&](auto...) { parts.destroy(); }; },
         [](ViewWindow& window) {
             window.drag({20, 20}, {60, 60});
         }},
        {[](Parts& parts) { parts.window.container->OnEndDrag = [&](auto...) { parts.destroy(); }; },
         [](ViewWindow& window) {
             // The release is lost here, so the drag ends in a move without a held button and not
             // in a release as in the case before.
             window.press({20, 20});
             window.move({60, 60});
             window.forgetButtons();
             window.move({70, 60});
         }},
    };
    for (const auto& [hook, act] : cases) {
        Parts parts;
        hook(parts);
        act(parts.window);
        // Nothing but the handler resets the container, so this also proves that the handler was
        // called.
        EXPECT_FALSE(parts.window.container);
    }
}

TEST(Input, PartsMayBeMissing) {
    // The bits choose what is linked: 1 is the view, 2 the item view and 4 the collection. All 8
    // combinations get the same input, also in a window of size 0 × 0.
    for (int parts = 0; parts < 8; ++parts) {
        for (const QSize size : {QSize(0, 0), QSize(100, 100)}) {
            UcpStandardListCollection collection;
            UcpStandardListItem item("item");
            collection.Add(&item);
            ColourItemView itemView;
            UcpWrappedLineView view;
            // Declared last, so that the container is destroyed before the parts linked to it.
            ViewWindow window(size);
            if (parts & 1) window.container->SetView(&view);
            if (parts & 2) window.container->SetItemView(&itemView);
            if (parts & 4) window.container->SetCollection(&collection);
            window.picture();
            window.drag({10, 10}, {60, 60});
            window.click({10, 10}, {}, Qt::RightButton);
            window.doubleClick({10, 10});
            window.wheel(-120);
            for (const Qt::Key key : {Qt::Key_Down, Qt::Key_End, Qt::Key_PageDown, Qt::Key_A}) window.key(key);
            window.container->AnimationManager()->Advance(1000);
            window.picture();
            // An item gets the focus when view and collection are there, 1 + 4 = 5, with or
            // without an item view. The only item has index 0.
            EXPECT_EQ(view.GetSelectedItems()->FocusedItemIndex(), (parts & 5) == 5 ? 0 : -1);
        }
    }
}

TEST(Input, AMenuCommandMayDestroyEverything) {
    auto items = std::make_unique<Items>();
    QMenu menu;
    QAction* action = menu.addAction("Close");
    // The command runs inside the menu's own event and destroys the container that opened the
    // menu. The menu is a local and lives on.
    QObject::connect(action, &QAction::triggered, &menu, [&] { items = nullptr; });
    items->container->SetPopupMenu(&menu);
    items->click(Items::at(0), {}, Qt::RightButton);
    // The click has returned with the menu open. Down marks its only action and Return triggers
    // it.
    QKeyEvent down(QEvent::KeyPress, Qt::Key_Down, {}), enter(QEvent::KeyPress, Qt::Key_Return, {});
    QApplication::sendEvent(&menu, &down);
    QApplication::sendEvent(&menu, &enter);
    EXPECT_FALSE(items);
}

}  // namespace
}  // namespace folioport::itemview
