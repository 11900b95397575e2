/*
 * Checks two views of one collection against a simple model while random steps change the list,
 * its groups and the selection. Where a step affects the selection or the focus, it tells the
 * model, ExpectedSelection, and does the same to the collection or the window. Afterwards both
 * views have to agree with their models and their pictures with freshly drawn ones. The model
 * holds pointers to items and groups rather than indexes, so moving and reordering need no work in
 * it.
 */
#include <algorithm>
#include <random>
#include <vector>

#include <gtest/gtest.h>

#include "app/itemview/views/UcpWrappedLineView.h"
#include "tests/app/itemview/views/ItemsWindow.h"

namespace folioport::itemview {

namespace {

/// What should be selected in a view, told by the items themselves. Without groups the group is null.
class ExpectedSelection {
public:
    using Position = std::pair<const UcpGroup*, const UcpItem*>;

    explicit ExpectedSelection(UcpWrappedLineView& view) : view_(view) {}

    // A plain click leaves this position alone selected; with Control it toggles the position. The
    // focus moves there in both cases.
    void click(Position position, bool withControl) {
        focused_ = position;
        if (!withControl) {
            positions_ = {position};
            items_ = {position.second};
        } else if (std::erase(positions_, position)) {
            // The item itself goes only with its last selected position. If it is selected in two
            // groups, one Control click takes away a position and a second one the item.
            if (!std::ranges::count(positions_, position.second, &Position::second))
                std::erase(items_, position.second);
        } else {
            positions_.push_back(position);
            if (!std::ranges::count(items_, position.second)) items_.push_back(position.second);
        }
    }
    void step(int distance) {
        // A collapsed group is passed over unless it has the focus, so that a step can still start
        // from inside it. Without groups the condition is not called, and the null group does no
        // harm.
        const auto all = positions([&](const UcpGroup* group) { return group->Expanded() || group == focused_.first; });
        const auto at = std::ranges::find(all, focused_);
        // Without a focus the step goes to the first position, whatever its direction. From index
        // 0 a step back gives -1, which is out of range and changes nothing.
        const auto next = at == all.end() ? 0 : at - all.begin() + distance;
        if (next >= 0 && next < std::ssize(all)) click(all[static_cast<std::size_t>(next)], false);
    }
    void selectAll() {
        positions_ = positions([](const UcpGroup*) { return true; });
        // Items follow the order of the list and include those in no group, while positions follow
        // the groups, collapsed ones too. The focus stays where it was.
        items_.clear();
        for (int i = 0; i < view_.collection()->GetCount(); ++i) items_.push_back(view_.collection()->GetItem(i));
    }
    void lose(const UcpItem* item) {
        // For an item that leaves the list, so it goes with all its positions.
        std::erase(items_, item);
        std::erase_if(positions_, [&](const Position& position) { return position.second == item; });
        if (focused_.second == item) focused_ = {};
    }
    void lose(Position position) {
        // For an item that leaves one group. Unlike after a Control click, the item stays selected
        // even if this was its last position.
        std::erase(positions_, position);
        if (focused_ == position) focused_ = {};
    }

    void check() const {
        const UcpSelectedItemsGrouped& selection = *view_.groupedSelection();
        std::vector<const UcpItem*> items;
        for (int i = 0; i < selection.GetCount(); ++i) items.push_back(selection.GetItem(i));
        // The order counts as well: items and positions have to come in the order in which they
        // were selected.
        EXPECT_EQ(items, items_);
        if (!view_.ShowInGroups()) {
            EXPECT_EQ(view_.collection()->GetItem(selection.FocusedItemIndex()), focused_.second);
            return;
        }
        std::vector<Position> positions;
        for (int i = 0; i < selection.GetCountGrouped(); ++i) positions.push_back(at(selection.GetItemIndexGrouped(i)));
        EXPECT_EQ(positions, positions_);
        EXPECT_EQ(at(selection.FocusedItemIndexGrouped()), focused_);
    }

    /// The position that a click at a point hits.
    Position at(QPoint point) const {
        if (!view_.hitItem(point.x(), point.y())) return {};
        if (view_.ShowInGroups()) return at(view_.GetItemAtGrouped(point.x(), point.y()));
        return {nullptr, view_.GetItemAt(point.x(), point.y())};
    }

private:
    Position at(UcpGroupedItemInfo info) const {
        const UcpGroup* group = view_.groupedCollection()->GetGroups()->GetItem(info.GroupIndex);
        // A group that isn't there gives two nulls, the same as the model's empty focus, so that
        // having no focus can be compared too.
        return {group, group ? group->GetItem(info.ItemIndex) : nullptr};
    }
    template <class Condition>
    std::vector<Position> positions(Condition isIn) const {
        // Without groups there is one position for each item, with a null group; with groups there
        // is one for each place in the groups that the condition admits.
        std::vector<Position> found;
        if (!view_.ShowInGroups())
            for (int i = 0; i < view_.collection()->GetCount(); ++i)
                found.emplace_back(nullptr, view_.collection()->GetItem(i));
        const UcpGroups& groups = *view_.groupedCollection()->GetGroups();
        for (int i = 0; view_.ShowInGroups() && i < groups.GetCount(); ++i)
            for (int item = 0; isIn(groups.GetItem(i)) && item < groups.GetItem(i)->GetItemsCount(); ++item)
                found.emplace_back(groups.GetItem(i), groups.GetItem(i)->GetItem(item));
        return found;
    }

    UcpWrappedLineView& view_;
    std::vector<const UcpItem*> items_;
    std::vector<Position> positions_;
    Position focused_{};
};

}  // namespace

// Two views show one collection while it changes and the user works in both. Other changes come with
// --gtest_random_seed.
TEST(TwoViews, KeepSelectionFocusAndPictureThroughAnyChange) {
    ItemsWindow<UcpWrappedLineView> grouped({200, 190}, 20);
    // The group in the middle starts empty, so the steps meet that case from the beginning.
    grouped.group({5, 0, 8});
    ViewWindow flat({200, 130});
    UcpWrappedLineView flatView;
    ColourItemView flatItems;
    flatView.SetAllowSoftScroll(false);
    flat.container->SetItemView(&flatItems);
    flat.container->SetView(&flatView);
    flat.container->SetCollection(&grouped.collection);

    struct {
        ViewWindow& window;
        UcpWrappedLineView& view;
        // Built from view, which therefore has to be declared before it.
        ExpectedSelection expected{view};
    } panes[] = {{grouped, *grouped.view}, {flat, flatView}};
    for (auto& pane : panes) pane.view.GetSelectedItems()->SetMultiSelect(true);

    const int givenSeed = GTEST_FLAG_GET(random_seed);
    // GoogleTest's seed is 0 unless one is given, so ordinary runs repeat the same steps with 17.
    std::mt19937 random(givenSeed != 0 ? givenSeed : 17);
    // Gives 0 to end - 1, and 0 for an empty range. Steps on an empty list or group are thus tried
    // with index 0 as well.
    const auto upTo = [&](int end) { return end > 0 ? static_cast<int>(random() % static_cast<unsigned>(end)) : 0; };
    auto& list = grouped.collection;
    auto* groups = static_cast<UcpStandardGroups*>(list.GetGroups());
    for (int step = 0; step < 300 && !testing::Test::HasFailure(); ++step) {
        SCOPED_TRACE(step);
        UcpStandardGroup& group = *grouped.groups[static_cast<std::size_t>(upTo(3))];
        const int index = upTo(list.GetCount()), place = upTo(group.GetItemsCount());
        UcpItem* item = list.GetItem(index);
        auto& pane = panes[upTo(2)];
        pane.view.SetFocused(&pane.view);
        // Cases 0 to 3 change the list, 4 to 8 the groups, and 9 to 11 are the user's clicks and
        // keys in the chosen window.
        switch (upTo(12)) {
            case 0: list.Insert(index, new UcpStandardListItem); break;
            case 1:
                // Both views show the list, so both models lose the item. When an item only leaves
                // a group, in case 5, the flat view isn't concerned.
                for (auto& each : panes) each.expected.lose(item);
                list.Delete(index);
                break;
            case 2: list.Move(index, upTo(list.GetCount())); break;
            case 3: {
                std::vector<int> order(static_cast<std::size_t>(list.GetCount()));
                // The numbers from 0 up, shuffled, so the new order names each index once.
                std::ranges::generate(order, [next = 0]() mutable { return next++; });
                std::ranges::shuffle(order, random);
                list.SetOrder(order);
                break;
            }
            case 4:
                // An item is added to a group only if it isn't there yet, because the model tells
                // positions apart by group and item alone.
                if (item && group.IndexOf(item) < 0) group.Insert(place, item);
                break;
            case 5:
                // Has to come before the deletion, after which the place holds another item or
                // none.
                panes[0].expected.lose({&group, group.GetItem(place)});
                group.Delete(place);
                break;
            case 6: group.Move(place, upTo(group.GetItemsCount())); break;
            case 7: groups->Move(upTo(3), upTo(3)); break;
            case 8: group.SetExpanded(!group.Expanded()); break;
            case 9: {
                const QPoint point(upTo(200), upTo(130));
                const bool withControl = upTo(2);
                // Read before the click, which may scroll something else under the point. Points
                // that hit no item are left out, as the model has no rule for them.
                const auto position = pane.expected.at(point);
                if (!position.second) break;
                pane.expected.click(position, withControl);
                pane.window.click(point, withControl ? Qt::ControlModifier : Qt::NoModifier);
                break;
            }
            case 10: {
                const bool forward = upTo(2);
                pane.expected.step(forward ? 1 : -1);
                pane.window.key(forward ? Qt::Key_Right : Qt::Key_Left);
                break;
            }
            case 11:
                // Goes on in one case of four, so everything gets selected in about one step of
                // 48.
                if (upTo(4)) break;
                pane.expected.selectAll();
                pane.window.key(Qt::Key_A, Qt::ControlModifier);
                break;
        }
        for (auto& each : panes) {
            each.expected.check();
            // The first picture is the view as the step left it, the second is drawn after
            // Invalidate. A difference means that the step left something outdated on show.
            const QImage kept = each.window.picture();
            each.window.container->Invalidate();
            EXPECT_EQ(kept, each.window.picture());
        }
    }
}

}  // namespace folioport::itemview
