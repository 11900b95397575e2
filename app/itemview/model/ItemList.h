#pragma once

#include <deque>
#include <functional>
#include <vector>

namespace folioport::itemview {

class UcpGroup;
class UcpItem;

/// Items in order. Each item knows its place in every list that holds it, so it's found at once however long the list
/// is, and a change at either end renumbers nothing. An item may stand in a list more than once.
class ItemList {
public:
    /// `drop` takes the item at an index out, as the owner does it; a dying item calls it. `group` is set when the list
    /// is that of a group.
    explicit ItemList(std::function<void(int index)> drop, UcpGroup* group = nullptr)
        : drop_(std::move(drop)), group_(group) {}
    ~ItemList();
    ItemList(const ItemList&) = delete;
    ItemList& operator=(const ItemList&) = delete;

    int count() const { return static_cast<int>(items_.size()); }
    /// Null outside the list.
    UcpItem* at(int index) const {
        return index >= 0 && index < count() ? items_[static_cast<std::size_t>(index)] : nullptr;
    }
    /// The first place of the item, or -1.
    int indexOf(const UcpItem* item) const;
    UcpGroup* group() const { return group_; }

    // The indices must exist.
    void insert(int index, UcpItem* item);
    UcpItem* take(int index);
    void move(int from, int to);
    /// `order` has the present index of each item, in the new order.
    void sort(const std::vector<int>& order);

private:
    friend class UcpItem;

    void renumber() const;

    std::deque<UcpItem*> items_;
    // The number of the first item. Items only know about where they are: see indexOf.
    int firstNumber_ = 0;
    std::function<void(int)> drop_;
    UcpGroup* group_;
};

}  // namespace folioport::itemview
