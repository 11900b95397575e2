#pragma once

#include <cstdint>
#include <limits>
#include <vector>

#include "graphics/drawing/geometry.h"

namespace folioport::docxrenderer {

/// Finds the numbered boxes that touch a place, without looking at those far from it.
class BoxIndex {
public:
    struct Entry {
        graphics::Box box;
        std::uint32_t number;
    };
    /// Both ends belong to it.
    struct Numbers {
        std::int64_t first;
        std::int64_t last;
    };
    static constexpr Numbers all{0, std::numeric_limits<std::uint32_t>::max()};
    static Numbers before(std::uint32_t number) { return {all.first, std::int64_t{number} - 1}; }
    static Numbers after(std::uint32_t number) { return {std::int64_t{number} + 1, all.last}; }

    explicit BoxIndex(std::vector<Entry> entries);

    bool isEmpty() const { return entries_.empty(); }

    /// Whether `accepts` says yes to one of the entries that touch the box; they come in no order.
    template <class Accepts>
    bool any(const graphics::Box& box, Numbers numbers, Accepts&& accepts) const {
        return !entries_.empty() && anyBelow(1, 0, entries_.size(), box, numbers, accepts);
    }
    bool any(const graphics::Box& box, Numbers numbers = all) const {
        return any(box, numbers, [](const Entry&) { return true; });
    }
    /// Ascending.
    std::vector<std::uint32_t> touching(const graphics::Box& box) const;

private:
    static constexpr std::size_t entriesOfLeaf = 16;

    struct Node {
        graphics::Box bounds;
        Numbers numbers;
    };

    void build(std::size_t node, std::size_t begin, std::size_t end);

    template <class Accepts>
    bool anyBelow(std::size_t node, std::size_t begin, std::size_t end, const graphics::Box& box, Numbers wanted,
                  Accepts& accepts) const {
        const auto& [bounds, numbers] = nodes_[node];
        if (!bounds.touches(box) || numbers.last < wanted.first || wanted.last < numbers.first) return false;
        if (end - begin <= entriesOfLeaf) {
            return std::any_of(entries_.begin() + begin, entries_.begin() + end, [&](const Entry& entry) {
                return entry.box.touches(box) && wanted.first <= entry.number && entry.number <= wanted.last &&
                       accepts(entry);
            });
        }
        const std::size_t middle = (begin + end) / 2;
        return anyBelow(2 * node, begin, middle, box, wanted, accepts) ||
               anyBelow(2 * node + 1, middle, end, box, wanted, accepts);
    }

    std::vector<Entry> entries_;
    std::vector<Node> nodes_;  // from 1; each has half of its entries in 2 n and half in 2 n + 1
};

}  // namespace folioport::docxrenderer
