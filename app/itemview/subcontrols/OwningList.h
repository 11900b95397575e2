/*
 * Keeps shared elements in order and maintains their link back to the list. An element gets its
 * owner on the way in and loses it on the way out, and is told to refresh its skin data after
 * either change. Derived classes pass themselves as Owner and reach the elements through the
 * protected accessors.
 */
#pragma once

#include <algorithm>
#include <memory>
#include <vector>

namespace folioport::itemview {

/// An ordered list whose elements know it as their owner: the controls of a layout, the layouts of a view. An element
/// is shared, so that it outlives the event in which its handler deletes it.
template <class Owner, class Element>
class OwningList {
public:
    OwningList() = default;
    ~OwningList() {
        // Someone else may still hold an element, which must not keep a pointer to a destroyed
        // list.
        for (const auto& element : elements_) element->SetOwner(nullptr);
    }
    OwningList(const OwningList&) = delete;
    OwningList& operator=(const OwningList&) = delete;

    int Add(std::shared_ptr<Element> element) {
        Insert(GetCount(), std::move(element));
        return GetCount() - 1;
    }
    void Insert(int index, std::shared_ptr<Element> element) {
        if (!element || index < 0 || index > GetCount()) return;
        // The owner is set before the refresh, because an element finds its skin through its
        // owner.
        element->SetOwner(static_cast<Owner*>(this));
        element->UpdateSkinData();
        elements_.insert(elements_.begin() + index, std::move(element));
    }
    std::shared_ptr<Element> Extract(int index) {
        if (!has(index)) return nullptr;
        // The element is out of the list before its owner is cleared. The returned pointer keeps
        // it alive until the caller lets go.
        auto element = std::move(elements_[index]);
        elements_.erase(elements_.begin() + index);
        element->SetOwner(nullptr);
        element->UpdateSkinData();
        return element;
    }
    void Delete(int index) { Extract(index); }
    void Clear() {
        while (GetCount() > 0) Delete(0);
    }
    // `to` is the final index of the element: with A B C D, Move(0, 2) gives B C A D and Move(2,
    // 0) gives C A B D. The owner stays the same, so nothing is refreshed.
    void Move(int from, int to) {
        if (!has(from) || !has(to)) return;
        const auto begin = elements_.begin();
        if (from < to)
            std::rotate(begin + from, begin + from + 1, begin + to + 1);
        else
            std::rotate(begin + to, begin + from, begin + from + 1);
    }
    int GetCount() const { return static_cast<int>(elements_.size()); }

protected:
    bool has(int index) const { return index >= 0 && index < GetCount(); }
    const std::vector<std::shared_ptr<Element>>& elements() const { return elements_; }
    Element* at(int index) const { return has(index) ? elements_[index].get() : nullptr; }

private:
    std::vector<std::shared_ptr<Element>> elements_;
};

}  // namespace folioport::itemview
