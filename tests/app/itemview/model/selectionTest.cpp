/*
 * Checks how a view's selection follows the shared collection it shows. The fixture puts two panes
 * on one list of eight owned items; the left pane allows several selected items and writes its
 * selection notices down as text. Tests select by index, change the list or the selection's mode,
 * then compare the selected indices, the focus and the notices. Indices are listed in the order of
 * selection, so a result such as {3, 1, 2, 4} is intended. The last test changes or destroys the
 * collection from inside a selection handler.
 */
#include <algorithm>
#include <memory>
#include <string>
#include <vector>

#include <gtest/gtest.h>

#include "app/itemview/container/UcpContainer.h"
#include "app/itemview/model/UcpSelectedItems.h"
#include "app/itemview/model/UcpStandardListCollection.h"
#include "app/itemview/model/UcpStandardListItem.h"
#include "app/itemview/views/UcpWrappedLineView.h"

namespace folioport::itemview {

namespace {

class Selection : public testing::Test {
protected:
    Selection() {
        items.SetAllowItemsDestroying(true);
        for (int i = 0; i < 8; ++i) items.Add(new UcpStandardListItem(QString::number(i)));
        // Both views get the same collection but keep separate selections. The right one stays
        // with its default mode and is not logged.
        for (Pane* pane : {&left, &right}) {
            pane->container.SetView(&pane->view);
            pane->container.SetCollection(&items);
        }
        left.view.GetSelectedItems()->SetMultiSelect(true);
        left.view.OnSelectionChange = [this](UcpView*, const UcpEventDescription* change) { log(change); };
    }

    void log(const UcpEventDescription* description) {
        const auto* change = dynamic_cast<const UcpSelectionChangeEventDesc*>(description);
        if (!change) return;
        // Indexed by the numeric value of Kind, so the words must stay in the order of that
        // enumeration.
        const char* const kinds[] = {"select", "deselect", "clear", "all", "focus"};
        notices += kinds[static_cast<int>(change->Kind)] + (" " + std::to_string(change->Index)) + ", ";
    }
    std::string takeNotices() { return std::exchange(notices, {}); }

    // The order of the indices matters, because the selection remembers it.
    static void select(UcpSelectedItems* selection, const std::vector<int>& indices) {
        for (const int index : indices) selection->Select(index);
    }
    static std::vector<int> selected(const UcpSelectedItems* selection) {
        std::vector<int> indices;
        // A place counts through the selection, while the index it yields is a position in the
        // collection.
        for (int place = 0; place < selection->GetCount(); ++place) indices.push_back(selection->GetItemIndex(place));
        return indices;
    }

    struct Pane {
        UcpContainer container;
        UcpWrappedLineView view;
    };
    UcpStandardListCollection items;
    Pane left, right;
    std::string notices;
};

}  // namespace

TEST_F(Selection, StaysWithItsItems) {
    // Selected items are followed, not positions. Inserting at 2 turns {1, 2, 5} into {1, 3, 6}
    // and moves the focus from 5 to 6. Move(1, 3) sends 1 to 3, 2 to 1 and 3 to 2, and leaves 4
    // alone. Such shifts raise no notice; losing a selected item does, under its old index. Clear
    // is told once with -1 rather than item by item.
    const struct {
        std::vector<int> before;
        int focus;
        std::function<void(UcpStandardListCollection&)> change;
        std::vector<int> after;
        int focusAfter;
        std::string notices;
    } cases[] = {
        {{1, 2, 5}, 5, [](auto& list) { list.Insert(2, new UcpStandardListItem); }, {1, 3, 6}, 6, ""},
        {{1, 2, 5}, 2, [](auto& list) { list.Delete(2); }, {1, 4}, -1, "deselect 2, "},
        {{1, 2, 3, 4}, 1, [](auto& list) { list.Move(1, 3); }, {3, 1, 2, 4}, 3, ""},
        {{1, 2, 3}, 1, [](auto& list) { list.Move(3, 1); }, {2, 3, 1}, 2, ""},
        {{0, 6},
         6,
         [](auto& list) {
             // Reversing eight items sends 0 to 7 and 6 to 1. A reversal is its own inverse, so
             // this case does not depend on whether an entry names an old or a new position.
             list.SetOrder({7, 6, 5, 4, 3, 2, 1, 0});
         },
         {7, 1},
         1,
         ""},
        {{5, 0}, 5, [](auto& list) { list.Clear(); }, {}, -1, "clear -1, "},
    };
    for (const auto& test : cases) {
        UcpSelectedItems* selection = left.view.GetSelectedItems();
        // Starts each case from eight fresh items. The notices of this preparation are dropped by
        // takeNotices() just before the change under test.
        items.Clear();
        for (int i = 0; i < 8; ++i) items.Add(new UcpStandardListItem);
        select(selection, test.before);
        selection->SetFocusedItemIndex(test.focus);
        takeNotices();
        test.change(items);
        EXPECT_EQ(selected(selection), test.after);
        EXPECT_EQ(selection->FocusedItemIndex(), test.focusAfter);
        EXPECT_EQ(takeNotices(), test.notices);
    }
}

TEST_F(Selection, HoldsOneItemUnlessMoreAreAllowed) {
    UcpSelectedItems* selection = left.view.GetSelectedItems();
    select(selection, {4, 1, 7});
    takeNotices();
    // The item selected first survives, and the others go from the end backwards: 7, then 1.
    selection->SetMultiSelect(false);
    EXPECT_EQ(selected(selection), std::vector{4});
    EXPECT_EQ(takeNotices(), "deselect 7, deselect 1, ");
    // The old item is given up before the new one is taken, so there are not two selected in
    // between. SelectAll has no effect in this mode.
    selection->Select(3);
    EXPECT_EQ(takeNotices(), "deselect 4, select 3, ");
    selection->SelectAll();
    EXPECT_EQ(selected(selection), std::vector{3});
}

TEST_F(Selection, TakesOnlyWhatIsThere) {
    UcpSelectedItems* selection = left.view.GetSelectedItems();
    // -1 and 8 lie outside the eight items and the second 3 is already selected, so one notice
    // remains.
    select(selection, {-1, 8, 3, 3});
    selection->SetFocusedItemIndex(8);
    EXPECT_EQ(takeNotices(), "select 3, ");
    EXPECT_EQ(selection->FocusedItemIndex(), -1);
    EXPECT_EQ(selection->GetItemIndex(1), -1);

    // A selection without a collection is empty and ignores Select.
    left.container.SetCollection(nullptr);
    selection->Select(0);
    EXPECT_EQ(selection->GetCount(), 0);
}

TEST_F(Selection, IsSharedInGlobalMode) {
    UcpSelectedItems* own = left.view.GetSelectedItems();
    select(own, {2});
    takeNotices();
    // Going global gives up the view's own selection, hence the clear notice for {2}, and joins
    // the one that belongs to the collection.
    own->SetGlobal(true);
    EXPECT_EQ(takeNotices(), "clear -1, ");
    right.view.GetSelectedItems()->SetGlobal(true);
    // Set through the left view, yet it lets the right one select two items, because both now work
    // on the shared selection.
    own->SetMultiSelect(true);
    select(right.view.GetSelectedItems(), {6, 1});
    EXPECT_EQ(selected(own), (std::vector{6, 1}));
    // First means lowest in the collection, item 1, although 6 was selected earlier.
    EXPECT_EQ(own->GetFirstSelectedItem(), items.GetItem(1));
    EXPECT_EQ(own->Find(6), -1);
    EXPECT_EQ(takeNotices(), "select 6, select 1, ");

    // Leaving global mode keeps a private copy of {6, 1} without a notice. The following Deselect
    // on the collection's selection therefore reaches the right view but not the left.
    own->SetGlobal(false);
    items.GetSelectedItems()->Deselect(6);
    EXPECT_EQ(selected(own), (std::vector{6, 1}));
    EXPECT_EQ(selected(right.view.GetSelectedItems()), std::vector{1});
    EXPECT_EQ(takeNotices(), "");
}

// The second view's selection must go along with both deletions, in their order.
TEST_F(Selection, SurvivesHandlersThatChangeTheCollection) {
    select(left.view.GetSelectedItems(), {5});
    select(right.view.GetSelectedItems(), {7});
    left.view.OnSelectionChange = [&](UcpView*, const UcpEventDescription*) { items.Delete(0); };
    UcpItem* last = items.GetItem(7);
    // Losing item 5 from the left selection runs the handler, which deletes item 0 while the first
    // deletion is still being told. The right selection has to slide from 7 to 5 and still name
    // the same item.
    items.Delete(5);
    EXPECT_EQ(right.view.GetSelectedItems()->GetItem(0), last);

    // The handler is still installed, so selecting 1 deletes item 0. The selected item slides to
    // 0, and since a shift is silent, the handler is not run again.
    select(left.view.GetSelectedItems(), {1});
    auto gone = std::make_unique<UcpStandardListCollection>();
    UcpStandardListItem item;
    gone->Add(&item);
    // Destroys the collection while its own Select is on the stack. The item is not owned by it
    // and must come out without a collection.
    gone->OnSelectionChange = [&](UcpCollection*, const UcpEventDescription*) { gone.reset(); };
    gone->GetSelectedItems()->Select(0);
    EXPECT_FALSE(gone);
    EXPECT_FALSE(item.Collection());
}

}  // namespace folioport::itemview
