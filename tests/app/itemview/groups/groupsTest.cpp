/*
 * Tests the groups of a list collection: the notices they send, the conversion between kinds of
 * index, and clicks in a view that shows groups. The first test writes notices into a text and
 * compares it whole, so their order and number count as well. Index tests use an item that is in
 * two groups, since there a plain index is not enough. The click tests send mouse events to a
 * window and look at the groups and the selection afterwards.
 */
#include <gtest/gtest.h>

#include "app/itemview/groups/UcpGroupEventDesc.h"
#include "app/itemview/groups/UcpGroupStateEventDesc.h"
#include "app/itemview/groups/UcpGroupsEventDesc.h"
#include "app/itemview/groups/UcpStandardGroup.h"
#include "app/itemview/groups/UcpStandardGroupHeaderView.h"
#include "app/itemview/groups/UcpStandardGroups.h"
#include "app/itemview/model/UcpSelectedItems.h"
#include "app/itemview/model/UcpStandardListCollection.h"
#include "app/itemview/model/UcpStandardListItem.h"
#include "app/itemview/subcontrols/UcpScButton.h"
#include "app/itemview/views/UcpStandardListItemView.h"
#include "app/itemview/views/UcpWrappedLineView.h"
#include "tests/app/itemview/views/ItemsWindow.h"

namespace folioport::itemview {

TEST(Groups, TellWhatHasChanged) {
    UcpStandardListCollection list;
    auto* groups = dynamic_cast<UcpStandardGroups*>(list.GetGroups());
    std::string log;
    list.OnCollectionChange = [&](UcpCollection*, const UcpEventDescription* description) {
        const auto write = [&](std::initializer_list<int> numbers) {
            for (const int number : numbers) log += std::to_string(number) + " ";
            log += "| ";
        };
        // An item's change is written as group, old index and new index, a group's change as old
        // and new index, with -1 for nowhere. "1 -1 1" thus tells that group 1 got an item at
        // index 1. A notice without a description gives a question mark.
        if (const auto* change = dynamic_cast<const UcpGroupEventDesc*>(description))
            write({change->GroupIndex, change->OldIndex, change->NewIndex});
        else if (const auto* list = dynamic_cast<const UcpGroupsEventDesc*>(description))
            write({list->OldIndex, list->NewIndex});
        else if (const auto* state = dynamic_cast<const UcpGroupStateEventDesc*>(description))
            log += state->Kind == UcpStateChangeKind::ExpandedChanged ? "expanded | " : "visible | ";
        else if (!description)
            log += "? | ";
    };
    UcpStandardListItem item;
    {
        UcpStandardGroup first, second;
        first.Add(&item);
        groups->Insert(1, &first);
        groups->Add(&first);
        // A group can be in the collection only once, so this gives -1 and no notice. The calls
        // for first leave a single "-1 0" in the log. Then second goes in at 0, which makes first
        // group 1 in the notices below.
        EXPECT_EQ(groups->Add(&first), -1);
        groups->Insert(0, &second);
        EXPECT_EQ(log, "-1 0 | -1 0 | ");
        log.clear();

        // Unlike a group in the collection, an item may be in a group twice: this adds it again,
        // at index 1.
        first.Add(&item);
        first.Move(0, 1);
        // Index 2 is past the end, so nothing moves and nothing is told. Setting a value that
        // already holds is silent too.
        first.Move(0, 2);
        first.SetExpanded(false);
        first.SetExpanded(false);
        first.SetVisible(false);
        first.SetCaption("First");
        first.SetCaption("First");
        EXPECT_EQ(log, "1 -1 1 | 1 0 1 | expanded | visible | ? | ");
        log.clear();
        // Clearing takes the entries out one by one from the front, so both notices name the old
        // index 0.
        first.Clear();
        groups->Clear();
        EXPECT_EQ(log, "1 0 -1 | 1 0 -1 | 0 -1 | 0 -1 | ");
        // Still in the collection when the scope ends, first has to take itself out as it is
        // destroyed, which gives the one notice expected below. By then second is out already and
        // adds none.
        groups->Add(&first);
        log.clear();
    }
    EXPECT_EQ(log, "0 -1 | ");
}

TEST(Groups, FindTheirItemsByEveryKindOfIndex) {
    UcpStandardListCollection list;
    auto* groups = dynamic_cast<UcpStandardGroups*>(list.GetGroups());
    UcpStandardListItem items[4];
    for (UcpItem& item : items) list.Add(&item);
    UcpStandardGroup group[3];
    for (UcpStandardGroup& one : group) groups->Add(&one);
    // Counted through the groups, the items are now 1, 0, 2, 0, at grouped indexes 0 to 3. Group 1
    // is empty and has to be stepped over, and item 3 is in no group.
    for (const int item : {1, 0}) group[0].Add(&items[item]);
    for (const int item : {2, 0}) group[2].Add(&items[item]);

    EXPECT_EQ(list.ComputeGroupedItemsCount(), 4);
    EXPECT_EQ(list.FindGroupedItem(2), &items[2]);
    EXPECT_EQ(list.FindGroupedItem(4), nullptr);
    EXPECT_EQ(list.FindGroupedItem(-1), nullptr);
    // Item 0 is second in group 0 and last of all in group 2, hence 1 and 3.
    EXPECT_EQ(list.IndexOfGroupedItem(&items[0], 0), 1);
    EXPECT_EQ(list.IndexOfGroupedItem(&items[0], 2), 3);
    EXPECT_EQ(list.IndexOfGroupedItem(&items[3], 0), -1);

    using Info = UcpGroupedItemInfo;
    EXPECT_TRUE(list.TranslateIndexToGroup(0) == Info(1, 0));
    // The search starts at the given position: from group 1 on, item 0 is next found at place 1 of
    // group 2. A start behind the last group finds nothing.
    EXPECT_TRUE(list.TranslateIndexToGroup(0, {0, 1}) == Info(1, 2));
    EXPECT_TRUE(list.TranslateIndexToGroup(0, {0, 3}) == Info());
    EXPECT_TRUE(list.TranslateIndexToGroup(3) == Info());
    EXPECT_EQ(list.TranslateIndexToGlobal({0, 2}), 2);
    for (const Info wrong : {Info(2, 2), Info(-1, 0), Info(0, 3), Info()})
        EXPECT_EQ(list.TranslateIndexToGlobal(wrong), -1);
}

TEST(GroupHeader, CollapsesItsGroupAtAClick) {
    UcpStandardListCollection list;
    auto* groups = dynamic_cast<UcpStandardGroups*>(list.GetGroups());
    UcpStandardListItem items[2];
    UcpStandardGroup group[2];
    for (int i : {0, 1}) {
        list.Add(&items[i]);
        group[i].Add(&items[i]);
        groups->Add(&group[i]);
    }
    UcpWrappedLineView view;
    view.SetShowInGroups(true);
    UcpStandardListItemView itemView;
    UcpStandardGroupHeaderView header;
    view.SetGroupHeaderView(&header);
    EXPECT_EQ(header.View(), &view);
    ViewWindow window({300, 300});
    window.container->SetView(&view);
    window.container->SetItemView(&itemView);
    window.container->SetCollection(&list);
    window.picture();

    // The second header is below the first group: 20 of header, 10 of space, 50 of items, 10 of space.
    const QPoint button(285, 100), beside(200, 100);
    view.GetSelectedItems()->Select(0);
    // The button acts only when press and release both hit it, so the group stays expanded.
    window.press(button);
    window.release(beside);
    EXPECT_TRUE(group[1].Expanded());
    window.click(button);
    EXPECT_FALSE(group[1].Expanded());
    window.click(beside);
    EXPECT_FALSE(group[1].Expanded());
    // Clicks on a header must leave the selection of items alone.
    EXPECT_TRUE(view.GetSelectedItems()->IsSelected(0));

    header.SetExpandButtonAtLeft(true);
    window.click({15, 100});
    EXPECT_TRUE(group[1].Expanded());

    // A handler may destroy all that the click passes through.
    list.OnCollectionChange = [&](auto...) { window.container.reset(); };
    window.click({15, 100});
    EXPECT_FALSE(window.container);
}

// The press scrolls an item into view that is cut off; the release is then over something else.
TEST(GroupedView, AClickHitsWhatItsPressHas) {
    ItemsWindow<UcpWrappedLineView> window({200, 130}, 20);
    window.selection().SetMultiSelect(true);
    for (const bool inGroups : {false, true}) {
        if (inGroups) window.group({10, 10});
        window.view->SetAllowScrollAlignment(!inGroups);
        window.scrollTo(inGroups ? 60 : 0);
        // With everything selected, the click has to narrow the selection down to one item, which
        // shows whose click it was.
        window.selection().SelectAll();
        // Without groups the item is cut off at the lower edge, at y 125 of 130; with groups it is
        // cut off at the upper edge.
        const QPoint point(60, inGroups ? 5 : 125);
        UcpItem* item = window.view->GetItemAt(point.x(), point.y());
        window.click(point);
        // The view has scrolled, so the same point now hits something else, yet the item under the
        // press is the one selected.
        EXPECT_NE(item, window.view->GetItemAt(point.x(), point.y()));
        EXPECT_EQ(window.selected(), std::vector{item->GetIndex()});
    }
}

}  // namespace folioport::itemview
