#pragma once

#include <array>
#include <atomic>
#include <cstdint>

#include "platform/object/Lazy.h"

namespace folioport::graphics {

/// Remembers a number for each character or glyph. Any thread reads it without a lock; it takes memory only around the
/// keys that were asked for.
class NumberMemo {
public:
    static constexpr std::uint32_t keyCount = 0x110000;

    /// 0 for a key beyond Unicode. Threads that race may each compute the number.
    template <class Compute>
    std::uint32_t get(std::uint32_t key, Compute&& compute) const {
        if (key >= keyCount) return 0;
        auto& cell = planes_[key / planeSize].get()[key % planeSize / pageSize].get()[key % pageSize];
        std::uint32_t successor = cell.load(std::memory_order_relaxed);
        if (successor == 0) cell.store(successor = compute() + 1, std::memory_order_relaxed);
        return successor - 1;
    }

private:
    static constexpr std::uint32_t pageSize = 0x100;
    static constexpr std::uint32_t planeSize = 0x10000;
    using Page = std::array<std::atomic<std::uint32_t>, pageSize>;  // each number plus 1; 0 while it is unknown
    using Plane = std::array<Lazy<Page>, planeSize / pageSize>;

    std::array<Lazy<Plane>, keyCount / planeSize> planes_;
};

}  // namespace folioport::graphics
