#include <algorithm>
#include <memory>
#include <random>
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
    EXPECT_EQ(notices, 3);
    selection->Deselect(Info(0, 0));
    EXPECT_EQ(items(), std::vector{0});
    selection->Deselect(Info(1, 2));
    EXPECT_EQ(items(), std::vector<int>());

    selection->Select(5);  // in no group
    selection->Select(Info(7, 0));
    EXPECT_EQ(items(), std::vector{5});
    EXPECT_EQ(positions(), std::vector<Info>());

    selection->Clear();
    selection->Select(Info(0, 2));
    selection->Select(Info(3, 0));
    EXPECT_EQ(selection->GetFirstSelectedItemGrouped(), list.GetItem(3));
    EXPECT_EQ(selection->GetFirstSelectedItem(), list.GetItem(3));
    selection->SetMultiSelect(false);
    EXPECT_EQ(items(), std::vector{4});
    EXPECT_EQ(positions(), std::vector{Info(0, 2)});
    selection->Select(Info(1, 2));
    EXPECT_EQ(items(), std::vector{0});
    EXPECT_EQ(positions(), std::vector{Info(1, 2)});
}

TEST_F(GroupedSelection, SelectsAllThatIsShown) {
    group[0].SetExpanded(false);
    selection->SelectAll(true);
    EXPECT_EQ(selection->GetCount(), 6);
    EXPECT_EQ(positions(), (std::vector{Info(0, 2), Info(1, 2)}));
    group[2].SetVisible(false);
    selection->SelectAll();
    EXPECT_EQ(positions(), (std::vector{Info(0, 0), Info(1, 0), Info(2, 0), Info(3, 0)}));
}

TEST_F(GroupedSelection, KeepsTheOthersWhenAnItemGoes) {
    for (const int item : {1, 2, 3}) selection->Select(item);
    selection->SetFocusedItemIndex(3);
    list.Delete(1);
    EXPECT_EQ(items(), (std::vector{1, 2}));
    EXPECT_EQ(positions(), (std::vector{Info(1, 0), Info(2, 0)}));
    EXPECT_EQ(selection->FocusedItemIndex(), 2);
    EXPECT_EQ(selection->FocusedItemIndexGrouped(), Info(2, 0));
    groups->Move(0, 2);
    EXPECT_EQ(positions(), (std::vector{Info(1, 2), Info(2, 2)}));
    EXPECT_EQ(selection->FocusedItemIndexGrouped(), Info(2, 2));
    groups->Delete(2);
    EXPECT_EQ(positions(), std::vector<Info>());
    EXPECT_EQ(selection->FocusedItemIndexGrouped(), Info());
    EXPECT_EQ(items(), (std::vector{1, 2}));
}

// Any mix of changes leaves selected and focused what was so, in its old order.
TEST_F(GroupedSelection, StaysWithItsItemsThroughAnyChange) {
    std::mt19937 random(17);
    const auto upTo = [&](int end) { return end > 0 ? static_cast<int>(random() % static_cast<unsigned>(end)) : 0; };
    const auto erase = [](auto& values, auto condition) { std::erase_if(values, condition); };

    std::vector<UcpItem*> selectedItems;
    std::vector<std::pair<const UcpGroup*, UcpItem*>> selectedPositions;
    UcpItem* focused = nullptr;
    const auto at = [&](Info info) {
        const UcpGroup* in = groups->GetItem(info.GroupIndex);
        return std::pair(in, in ? in->GetItem(info.ItemIndex) : nullptr);
    };
    for (int step = 0; step < 5000; ++step) {
        UcpStandardGroup& in = group[upTo(3)];
        const int index = upTo(list.GetCount()), place = upTo(in.GetItemsCount());
        UcpItem* item = list.GetItem(index);
        switch (upTo(9)) {
            case 0: list.Insert(index, new UcpStandardListItem); break;
            case 1:
                erase(selectedItems, [&](UcpItem* known) { return known == item; });
                erase(selectedPositions, [&](const auto& known) { return known.second == item; });
                if (focused == item) focused = nullptr;
                list.Delete(index);
                break;
            case 2: list.Move(index, upTo(list.GetCount())); break;
            case 3:
                if (item && in.IndexOf(item) < 0) in.Insert(place, item);
                break;
            case 4:
                erase(selectedPositions, [&](const auto& known) {
                    return known == std::pair<const UcpGroup*, UcpItem*>(&in, in.GetItem(place));
                });
                in.Delete(place);
                break;
            case 5: in.Move(place, upTo(in.GetItemsCount())); break;
            case 6: groups->Move(upTo(3), upTo(3)); break;
            case 7: {
                const Info info(place, in.GetIndex());
                UcpItem* chosen = in.GetItem(place);
                if (!chosen || selection->IsSelected(info)) break;
                selection->Select(info);
                selectedPositions.emplace_back(&in, chosen);
                if (!std::ranges::count(selectedItems, chosen)) selectedItems.push_back(chosen);
                break;
            }
            case 8:
                selection->SetFocusedItemIndex(index);
                focused = item;
                break;
        }
        ASSERT_EQ(selection->GetCount(), static_cast<int>(selectedItems.size())) << step;
        for (int i = 0; i < selection->GetCount(); ++i)
            ASSERT_EQ(selection->GetItem(i), selectedItems[static_cast<std::size_t>(i)]) << step;
        ASSERT_EQ(selection->GetCountGrouped(), static_cast<int>(selectedPositions.size())) << step;
        for (int i = 0; i < selection->GetCountGrouped(); ++i)
            ASSERT_EQ(at(selection->GetItemIndexGrouped(i)), selectedPositions[static_cast<std::size_t>(i)]) << step;
        ASSERT_EQ(list.GetItem(selection->FocusedItemIndex()), focused) << step;
        for (int i = 0; i < list.GetCount(); ++i) ASSERT_EQ(list.GetItem(i)->GetIndex(), i) << step;
    }
}

}  // namespace folioport::itemview
