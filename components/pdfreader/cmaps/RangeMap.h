#pragma once

#include <cstdint>
#include <iterator>
#include <map>

namespace folioport::pdfreader {

/// Gives values to ranges of codes; where ranges overlap, the later one counts.
template <class Value>
class RangeMap {
public:
    struct Range {
        std::uint32_t last;
        std::uint32_t origin;  // the code that it began with, before later ranges cut it
        Value value;
    };

    void assign(std::uint32_t first, std::uint32_t last, Value value) {
        if (first > last) return;
        const bool comesLast = ranges_.empty() || ranges_.rbegin()->second.last < first;
        ranges_.emplace_hint(comesLast ? ranges_.end() : makeRoom(first, last), first, Range{last, first, value});
    }

    const Range* find(std::uint32_t code) const {
        auto range = ranges_.upper_bound(code);
        return range != ranges_.begin() && code <= (--range)->second.last ? &range->second : nullptr;
    }

    bool empty() const { return ranges_.empty(); }

private:
    // Answers the range that follows the room.
    auto makeRoom(std::uint32_t first, std::uint32_t last) {
        auto next = ranges_.lower_bound(first);
        if (next != ranges_.begin()) {
            Range& before = std::prev(next)->second;
            if (before.last > last) next = ranges_.emplace_hint(next, last + 1, before);
            if (before.last >= first) before.last = first - 1;
        }
        while (next != ranges_.end() && next->first <= last) {
            if (next->second.last > last) ranges_.emplace(last + 1, next->second);
            next = ranges_.erase(next);
        }
        return next;
    }

    std::map<std::uint32_t, Range> ranges_;
};

}  // namespace folioport::pdfreader
