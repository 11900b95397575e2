/*
 * Runs random edits, clicks and key presses against one item collection shown in two views, and
 * after each step compares both views with a plain model. A step that acts changes the real
 * objects and the model alike: items_ holds the flat order, groups_ the order within groups, and
 * one Expected per view its selection. Item pointers rather than indexes tie the two sides
 * together, so moving items or groups leaves the expected selection untouched. The seed fixes the
 * sequence of steps, so a failure can be repeated.
 */
#include <algorithm>
#include <random>
#include <set>

#include <gtest/gtest.h>

#include "app/controls/Skin.h"
#include "app/itemview/groups/UcpStandardGroupHeaderView.h"
#include "app/itemview/views/UcpStackView.h"
#include "app/itemview/views/UcpStandardListItemView.h"
#include "app/itemview/views/UcpWrappedLineView.h"
#include "tests/app/itemview/views/ItemsWindow.h"

namespace folioport::itemview {
namespace {

/// What a user expects of a selection: it consists of items, wherever they stand.
struct Expected {
    std::set<UcpItem*> selected;
    UcpItem* focused = nullptr;
    // The fixed end of a Shift range. Extending normally moves the focus and leaves the anchor, so
    // the next range starts from the same item.
    UcpItem* anchor = nullptr;

    // Clears an item that is about to be deleted; a pointer left behind could equal that of a
    // later item at the same address. Focus and anchor become null and do not pass to a neighbour.
    void forget(UcpItem* item) {
        selected.erase(item);
        if (focused == item) focused = nullptr;
        if (anchor == item) anchor = nullptr;
    }
    void selectOnly(UcpItem* item) {
        selected = {item};
        focused = anchor = item;
    }
    void toggle(UcpItem* item) {
        // erase returns the number of elements removed, so 0 means the item was not selected and
        // must be added. Focus and anchor go to the item even if it was just deselected.
        if (!selected.erase(item)) selected.insert(item);
        focused = anchor = item;
    }
    /// `order` has all items as they follow each other in the view.
    void extendTo(UcpItem* item, const std::vector<UcpItem*>& order) {
        focused = item;
        // If the item is already the whole selection, only the focus changes; the anchor stays as
        // it was, even if null.
        if (selected == std::set{item}) return;
        // With no anchor, as after its deletion, the item joins whatever is still selected and
        // becomes the anchor itself.
        if (selected.empty() || !anchor) {
            anchor = item;
            selected.insert(item);
            return;
        }
        // Both items must be in the order, or last + 1 would run past its end. With A B C D,
        // anchor C and item A, the swap gives first = A and last = C, so the selection becomes A,
        // B, C and loses anything outside.
        auto first = std::ranges::find(order, anchor), last = std::ranges::find(order, item);
        if (last < first) std::swap(first, last);
        selected = {first, last + 1};
    }
};

// The model of one group: it owns the real group and repeats its item order and expansion. Moving
// a Group within groups_ carries all three along.
struct Group {
    std::unique_ptr<UcpStandardGroup> group;
    std::vector<UcpItem*> items;
    bool isExpanded = true;
};

/// One collection in two views, flat and in groups, beside a plain account of what they should show.
class TwoViews {
public:
    explicit TwoViews(unsigned seed) : random_(seed) {
        collection_.SetAllowItemsDestroying(true);
        auto* groups = static_cast<UcpStandardGroups*>(collection_.GetGroups());
        for (int i = 0; i < 3; ++i) {
            // The collection gets the raw pointer, which stays valid when groups_ grows or is
            // reordered, because only the unique_ptr moves and not the group it owns.
            groups_.push_back({std::make_unique<UcpStandardGroup>(), {}});
            groups->Add(groups_.back().group.get());
        }
        groupedView_.SetShowInGroups(true);
        groupedView_.SetGroupHeaderView(&headerView_);
        groupedView_.SetSkinDataName("UcpItemView");
        groupedItemView_.SetSkinDataName("UcpItemView");
        headerView_.SetSkinDataName("UcpItemView");
        grouped_.container->SetSkinData(&skin_);
        connect(flat_, flatView_, flatItemView_);
        connect(grouped_, groupedView_, groupedItemView_);
    }

    void step() {
        using Step = void (TwoViews::*)();
        // Entries are drawn evenly, so a repeated entry is twice as likely. Two inserts against
        // one delete make the collection tend to grow, and half of the 16 entries are clicks or
        // keys.
        static constexpr Step steps[] = {
            &TwoViews::insertItem, &TwoViews::insertItem,  &TwoViews::deleteItem,   &TwoViews::moveItem,
            &TwoViews::changeItem, &TwoViews::moveInGroup, &TwoViews::moveGroup,    &TwoViews::toggleGroup,
            &TwoViews::clickFlat,  &TwoViews::clickFlat,   &TwoViews::clickGrouped, &TwoViews::clickGrouped,
            &TwoViews::keyFlat,    &TwoViews::keyFlat,     &TwoViews::keyGrouped,   &TwoViews::keyGrouped};
        (this->*steps[below(std::size(steps))])();
    }

    void check() {
        check(flatView_, expectedFlat_);
        check(groupedView_, expectedGrouped_);
        for (std::size_t g = 0; g < groups_.size(); ++g) {
            ASSERT_EQ(groups_[g].group->Expanded(), groups_[g].isExpanded);
            for (std::size_t i = 0; i < groups_[g].items.size(); ++i) {
                // The item's index comes first, then the group's. Collapsed groups are compared
                // too, since collapsing must not change the selection.
                const UcpGroupedItemInfo position{int(i), int(g)};
                UcpItem* item = groups_[g].items[i];
                ASSERT_EQ(groupedView_.groupedSelection()->IsSelected(position),
                          expectedGrouped_.selected.contains(item));
                ASSERT_EQ(groupedView_.groupedSelection()->FocusedItemIndexGrouped() == position,
                          expectedGrouped_.focused == item);
            }
        }
        for (ViewWindow* window : {&flat_, &grouped_}) {
            // The first picture shows what the steps so far have left on screen, the second a
            // complete repaint. A difference means that some step failed to invalidate an area it
            // changed.
            const QImage picture = window->picture();
            window->container->Invalidate();
            ASSERT_EQ(picture, window->picture());
        }
    }

private:
    void connect(ViewWindow& window, UcpView& view, UcpItemView& itemView) {
        // Soft scrolling takes several timer ticks. Without it the item is in place when the click
        // steps ask for its rectangle right after making it visible.
        view.SetAllowSoftScroll(false);
        view.SetAllowActivatedItemState(true);
        view.GetSelectedItems()->SetMultiSelect(true);
        window.container->SetCollection(&collection_);
        window.container->SetItemView(&itemView);
        window.container->SetView(&view);
    }
    void check(UcpView& view, const Expected& expected) {
        ASSERT_EQ(collection_.GetCount(), int(items_.size()));
        for (std::size_t i = 0; i < items_.size(); ++i) {
            ASSERT_EQ(collection_.GetItem(int(i)), items_[i]);
            ASSERT_EQ(view.GetSelectedItems()->IsSelected(int(i)), expected.selected.contains(items_[i]));
        }
        // With nothing focused the model holds null, so this also expects GetItem to return null
        // for the index that stands for no focus.
        ASSERT_EQ(collection_.GetItem(view.GetSelectedItems()->FocusedItemIndex()), expected.focused);
    }

    // Returns a number from 0 to end - 1. Insertions pass size + 1, so that the place after the
    // last element can be drawn too.
    int below(std::size_t end) { return end == 0 ? 0 : std::uniform_int_distribution<int>(0, int(end) - 1)(random_); }
    // The index `to` counts after the removal, so the element ends up exactly there: moving 0 to 2
    // in A B C D gives B C A D.
    template <class List>
    static void move(List& list, int from, int to) {
        auto element = std::move(list[from]);
        list.erase(list.begin() + from);
        list.insert(list.begin() + to, std::move(element));
    }

    // Each item enters the collection and exactly one group, at places drawn separately, so the
    // flat and the grouped order differ. The item is not selected, and existing selections must
    // survive the shifted indexes.
    void insertItem() {
        auto* item = new UcpStandardListItem("item");
        const int index = below(items_.size() + 1);
        collection_.Insert(index, item);
        items_.insert(items_.begin() + index, item);
        Group& group = groups_[below(groups_.size())];
        const int place = below(group.items.size() + 1);
        group.group->Insert(place, item);
        group.items.insert(group.items.begin() + place, item);
    }
    // The model drops the item first, while the pointer is still valid. The group is not told
    // here, so the next check passes only if deleting from the collection also removes the item
    // from its group.
    void deleteItem() {
        if (items_.empty()) return;
        const int index = below(items_.size());
        UcpItem* item = items_[index];
        expectedFlat_.forget(item);
        expectedGrouped_.forget(item);
        for (Group& group : groups_) std::erase(group.items, item);
        items_.erase(items_.begin() + index);
        collection_.Delete(index);
    }
    // Changes the flat order only; the places in the groups must stay as they are.
    void moveItem() {
        if (items_.empty()) return;
        const int from = below(items_.size()), to = below(items_.size());
        collection_.Move(from, to);
        move(items_, from, to);
    }
    void changeItem() {
        if (items_.empty()) return;
        // The cast holds because insertItem creates nothing but UcpStandardListItem.
        auto* item = static_cast<UcpStandardListItem*>(items_[below(items_.size())]);
        item->SetCaption(item->Caption() + "!");
    }
    void moveInGroup() {
        Group& group = groups_[below(groups_.size())];
        if (group.items.empty()) return;
        const int from = below(group.items.size()), to = below(group.items.size());
        group.group->Move(from, to);
        move(group.items, from, to);
    }
    void moveGroup() {
        const int from = below(groups_.size()), to = below(groups_.size());
        static_cast<UcpStandardGroups*>(collection_.GetGroups())->Move(from, to);
        move(groups_, from, to);
    }
    // Neither Expected is touched: items in a collapsed group stay selected and may keep the
    // focus.
    void toggleGroup() {
        Group& group = groups_[below(groups_.size())];
        group.isExpanded = !group.isExpanded;
        group.group->SetExpanded(group.isExpanded);
    }

    // Includes the items of collapsed groups, so a Shift range between two visible items also
    // covers the hidden ones between them.
    std::vector<UcpItem*> groupedItems() const {
        std::vector<UcpItem*> items;
        for (const Group& group : groups_) items.insert(items.end(), group.items.begin(), group.items.end());
        return items;
    }
    // Null gives null, since no group holds a null item. The result points into groups_ and is
    // valid only until that vector changes.
    Group* groupOf(UcpItem* item) {
        auto group =
            std::ranges::find_if(groups_, [&](auto& each) { return std::ranges::count(each.items, item) > 0; });
        return group == groups_.end() ? nullptr : &*group;
    }

    void click(ViewWindow& window, const QRect& place, Expected& expected, UcpItem* item,
               const std::vector<UcpItem*>& order) {
        static constexpr Qt::KeyboardModifier choice[] = {Qt::NoModifier, Qt::ControlModifier, Qt::ShiftModifier};
        const Qt::KeyboardModifier modifier = choice[below(3)];
        window.click(place.center(), modifier);
        if (modifier == Qt::NoModifier) expected.selectOnly(item);
        if (modifier == Qt::ControlModifier) expected.toggle(item);
        if (modifier == Qt::ShiftModifier) expected.extendTo(item, order);
    }
    void clickFlat() {
        if (items_.empty()) return;
        const int index = below(items_.size());
        // Scrolling moves the item, so its rectangle may be read only after this call.
        flatView_.MakeVisible(index, false);
        click(flat_, flatView_.GetItemRect(index), expectedFlat_, items_[index], items_);
    }
    void clickGrouped() {
        const int g = below(groups_.size());
        // An item in a collapsed group has no place to click, so the step does nothing.
        if (groups_[g].items.empty() || !groups_[g].isExpanded) return;
        const int i = below(groups_[g].items.size());
        groupedView_.MakeVisibleGrouped({i, g}, false);
        click(grouped_, groupedView_.GetItemRectGrouped({i, g}), expectedGrouped_, groups_[g].items[i], groupedItems());
    }

    /// `reachable` has the items that keys can go to, in their order.
    void key(ViewWindow& window, Expected& expected, const std::vector<UcpItem*>& reachable,
             const std::vector<UcpItem*>& order, Qt::Key back, Qt::Key forward) {
        if (reachable.empty()) return;
        QApplication::setActiveWindow(window.container.get());
        // Values 0 to 3 are two bits: bit 0 is the direction, bit 1 is Shift, so 3 is Shift with
        // the forward key. Value 4 is Home.
        const int kind = below(5);
        if (kind == 4) {
            window.key(Qt::Key_Home);
            return expected.selectOnly(reachable.front());
        }
        const bool isForward = kind & 1, extends = kind & 2;
        window.key(isForward ? forward : back, extends ? Qt::ShiftModifier : Qt::NoModifier);
        // With no focus, either direction goes to the first item. Otherwise the focused item must
        // be in reachable, or the search result could not be dereferenced. At either end the
        // target equals the focus, and the selection must stay unchanged, even with Shift.
        UcpItem* target = reachable.front();
        if (expected.focused) {
            auto place = std::ranges::find(reachable, expected.focused);
            if (isForward && place + 1 != reachable.end()) ++place;
            if (!isForward && place != reachable.begin()) --place;
            target = *place;
            if (target == expected.focused) return;
        }
        extends ? expected.extendTo(target, order) : expected.selectOnly(target);
    }
    void keyFlat() { key(flat_, expectedFlat_, items_, items_, Qt::Key_Left, Qt::Key_Right); }
    void keyGrouped() {
        // The focus may be in a group that was collapsed since.
        if (Group* group = groupOf(expectedGrouped_.focused); group && !group->isExpanded) {
            group->isExpanded = true;
            group->group->SetExpanded(true);
        }
        // Keys skip collapsed groups but ranges do not: with groups [a, b], [c] collapsed and [d],
        // Shift+Down from a lone selected b goes to d and selects b, c and d.
        std::vector<UcpItem*> reachable;
        for (const Group& group : groups_)
            if (group.isExpanded) reachable.insert(reachable.end(), group.items.begin(), group.items.end());
        key(grouped_, expectedGrouped_, reachable, groupedItems(), Qt::Key_Up, Qt::Key_Down);
    }

    // Members are destroyed in reverse order: the windows go before the views and the collection
    // they use, and groups_, which owns the groups, outlives the collection.
    std::mt19937 random_;
    std::vector<UcpItem*> items_;
    std::vector<Group> groups_;
    Expected expectedFlat_, expectedGrouped_;

    UcpStandardListCollection collection_;
    controls::Skin skin_;
    ColourItemView flatItemView_;
    UcpStandardListItemView groupedItemView_;
    UcpStandardGroupHeaderView headerView_;
    UcpWrappedLineView flatView_;
    UcpStackView groupedView_;
    ViewWindow flat_{{170, 120}}, grouped_{{170, 160}};
};

// Other steps come with --gtest_random_seed.
TEST(RandomSteps, TwoViewsOfOneCollection) {
    // An unset flag is 0 and becomes 1, giving seeds 1 to 10. Passing a reported seed as the flag
    // makes it the first one run.
    const int first = std::max(GTEST_FLAG_GET(random_seed), 1);
    for (int seed = first; seed < first + 10; ++seed) {
        TwoViews views(seed);
        for (int step = 0; step < 150; ++step) {
            views.step();
            views.check();
            // A failed ASSERT leaves only the function it is in, so the loop has to ask for it
            // here to stop at the first bad step.
            ASSERT_FALSE(HasFatalFailure()) << "seed " << seed << ", step " << step;
        }
    }
}

}  // namespace
}  // namespace folioport::itemview
