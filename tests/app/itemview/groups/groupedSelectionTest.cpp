/*
 * Tests a selection that keeps two lists: the selected items, and their positions in groups. The
 * fixture puts six items in a list. Group 0 holds items 0 to 3, group 1 is empty and group 2 holds
 * items 4 and 0, so item 0 has two positions and item 5 has none. Info(place, group) names a
 * position, and items() and positions() read both lists back in the order of the selection.
 */
#include <memory>
#include <vector>

#include <gtest/gtest.h>

#include "app/itemview/container/UcpContainer.h"
#include "app/itemview/groups/UcpSelectedItemsGrouped.h"
#include "app/itemview/groups/UcpStandardGroup.h"
#include "app/itemview/groups/UcpStandardGroups.h"
#include "app/itemview/model/UcpStandardListCollection.h"
#include "app/itemview/model/UcpStandardListItem.h"
#include "app/itemview/views/UcpWrappedLineView.h"

namespace folioport::itemview {

namespace {

using Info = UcpGroupedItemInfo;

class GroupedSelection : public testing::Test {
protected:
    GroupedSelection() {
        // Lets the list destroy the items created with new in the next line, which nothing else
        // here deletes.
        list.SetAllowItemsDestroying(true);
        for (int i = 0; i < 6; ++i) list.Add(new UcpStandardListItem(QString::number(i)));
        groups = dynamic_cast<UcpStandardGroups*>(list.GetGroups());
        for (UcpStandardGroup& group : group) groups->Add(&group);
        for (const int item : {0, 1, 2, 3}) group[0].Add(list.GetItem(item));
        for (const int item : {4, 0}) group[2].Add(list.GetItem(item));
        container.SetView(&view);
        container.SetCollection(&list);
        selection = view.groupedSelection();
        selection->SetMultiSelect(true);
        view.OnSelectionChange = [this](UcpView*, const UcpEventDescription*) { ++notices; };
    }

    std::vector<int> items() const {
        std::vector<int> found;
        for (int place = 0; place < selection->GetCount(); ++place) found.push_back(selection->GetItemIndex(place));
        return found;
    }
    std::vector<Info> positions() const {
        std::vector<Info> found;
        for (int place = 0; place < selection->GetCountGrouped(); ++place)
            found.push_back(selection->GetItemIndexGrouped(place));
        return found;
    }

    UcpStandardListCollection list;
    UcpStandardGroup group[3];
    UcpStandardGroups* groups;
    UcpContainer container;
    UcpWrappedLineView view;
    UcpSelectedItemsGrouped* selection;
    int notices = 0;
};

}  // namespace

TEST_F(GroupedSelection, HoldsItemsAndTheirPositions) {
    selection->Select(0);
    EXPECT_EQ(positions(), (std::vector{Info(0, 0), Info(1, 2)}));
    // One for the item and one for each of its two positions.
    EXPECT_EQ(notices, 3);
    // The item stays selected while one of its positions is, and goes with the last.
    selection->Deselect(Info(0, 0));
    EXPECT_EQ(items(), std::vector{0});
    selection->Deselect(Info(1, 2));
    EXPECT_EQ(items(), std::vector<int>());

    selection->Select(5);  // in no group
    // Group 0 has no place 7, so nothing is added.
    selection->Select(Info(7, 0));
    EXPECT_EQ(items(), std::vector{5});
    EXPECT_EQ(positions(), std::vector<Info>());

    selection->Clear();
    selection->Select(Info(0, 2));
    selection->Select(Info(3, 0));
    // Info(0, 2) is item 4 and was selected earlier, but first means the order shown, in which
    // item 3 of group 0 leads.
    EXPECT_EQ(selection->GetFirstSelectedItemGrouped(), list.GetItem(3));
    EXPECT_EQ(selection->GetFirstSelectedItem(), list.GetItem(3));
    // Here the earlier selection counts: item 4 stays and item 3 goes.
    selection->SetMultiSelect(false);
    EXPECT_EQ(items(), std::vector{4});
    EXPECT_EQ(positions(), std::vector{Info(0, 2)});
    selection->Select(Info(1, 2));
    EXPECT_EQ(items(), std::vector{0});
    EXPECT_EQ(positions(), std::vector{Info(1, 2)});
}

TEST_F(GroupedSelection, SelectsAllThatIsShown) {
    group[0].SetExpanded(false);
    // With true, collapsed groups give no positions, so only group 2 does. The items are selected
    // all the same, even item 5, which is in no group.
    selection->SelectAll(true);
    EXPECT_EQ(selection->GetCount(), 6);
    EXPECT_EQ(positions(), (std::vector{Info(0, 2), Info(1, 2)}));
    group[2].SetVisible(false);
    // Without the argument a collapsed group counts, but a hidden one still doesn't.
    selection->SelectAll();
    EXPECT_EQ(positions(), (std::vector{Info(0, 0), Info(1, 0), Info(2, 0), Info(3, 0)}));
}

TEST_F(GroupedSelection, KeepsTheOthersWhenAnItemGoes) {
    for (const int item : {1, 2, 3}) selection->Select(item);
    selection->SetFocusedItemIndex(3);
    // Items 2 and 3 move up to indexes 1 and 2, both in the list and in group 0, and selection and
    // focus have to move with them.
    list.Delete(1);
    EXPECT_EQ(items(), (std::vector{1, 2}));
    EXPECT_EQ(positions(), (std::vector{Info(1, 0), Info(2, 0)}));
    EXPECT_EQ(selection->FocusedItemIndex(), 2);
    EXPECT_EQ(selection->FocusedItemIndexGrouped(), Info(2, 0));
    // Only the group's number changes, from 0 to 2; the places inside it stay.
    groups->Move(0, 2);
    EXPECT_EQ(positions(), (std::vector{Info(1, 2), Info(2, 2)}));
    EXPECT_EQ(selection->FocusedItemIndexGrouped(), Info(2, 2));
    // The positions and the grouped focus go with their group, while the items stay selected
    // without any position.
    groups->Delete(2);
    EXPECT_EQ(positions(), std::vector<Info>());
    EXPECT_EQ(selection->FocusedItemIndexGrouped(), Info());
    EXPECT_EQ(items(), (std::vector{1, 2}));
}

}  // namespace folioport::itemview
