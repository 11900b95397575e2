/*
 * Finds an item's index from a number kept with the item. The two differ by firstNumber_, which
 * moves along when an item comes or goes in the front half, so that only the items on the shorter
 * side of the change are then off by one. indexOf looks around the guessed index and stores the
 * right number once it finds the item.
 */
#include "app/itemview/model/ItemList.h"

#include <algorithm>

#include "app/itemview/model/UcpItem.h"

namespace folioport::itemview {

namespace {

template <class Places>
auto* placeIn(const ItemList* list, Places& places) {
    const auto place = std::ranges::find(places, list, &UcpItem::Place::list);
    return place == places.end() ? nullptr : &*place;
}

}  // namespace

ItemList::~ItemList() {
    for (UcpItem* item : items_) erase_if(item->places_, [this](const auto& place) { return place.list == this; });
}

// Each change shifts the items on one side of it by one, and those keep their old number. So an item is near its
// number, unless many changes have come since; then all get their numbers anew.
int ItemList::indexOf(const UcpItem* item) const {
    const auto* place = item ? placeIn(this, item->places_) : nullptr;
    if (!place) return -1;
    // The number stands for one place only, so the first of several has to be searched for.
    if (place->times > 1) return static_cast<int>(std::ranges::find(items_, item) - items_.begin());

    const int guess = place->number - firstNumber_;
    // The guess may run past either end, where at() gives null and so never matches.
    for (int distance = 0; distance < 64; ++distance) {
        for (const int index : {guess - distance, guess + distance}) {
            if (at(index) != item) continue;
            place->number = index + firstNumber_;
            return index;
        }
    }
    renumber();
    return place->number - firstNumber_;
}

void ItemList::renumber() const {
    int number = firstNumber_;
    for (const UcpItem* item : items_) placeIn(this, item->places_)->number = number++;
}

void ItemList::insert(int index, UcpItem* item) {
    // With ten items and firstNumber_ 0, an insertion at 0 makes it -1. The new item gets number
    // -1, and the old first one, still 0, is rightly guessed at index 1.
    if (index < count() / 2) --firstNumber_;
    items_.insert(items_.begin() + index, item);
    if (auto* place = placeIn(this, item->places_)) {
        ++place->times;
    } else {
        item->places_.append({this, index + firstNumber_, 1});
    }
}

UcpItem* ItemList::take(int index) {
    UcpItem* item = at(index);
    if (index < count() / 2) ++firstNumber_;
    items_.erase(items_.begin() + index);
    auto* place = placeIn(this, item->places_);
    // The place must stay while another copy of the item is in the list.
    if (--place->times == 0) item->places_.erase(place);
    return item;
}

void ItemList::move(int from, int to) {
    UcpItem* item = at(from);
    items_.erase(items_.begin() + from);
    items_.insert(items_.begin() + to, item);
    // The items between the two indices are now one off, which the search in indexOf makes good.
    placeIn(this, item->places_)->number = to + firstNumber_;
}

void ItemList::sort(const std::vector<int>& order) {
    std::deque<UcpItem*> sorted;
    // An order of 2, 0, 1 turns A, B, C into C, A, B.
    for (const int index : order) sorted.push_back(at(index));
    items_ = std::move(sorted);
    renumber();
}

}  // namespace folioport::itemview
