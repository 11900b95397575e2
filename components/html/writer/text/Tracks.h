#pragma once

#include <algorithm>
#include <cstdint>
#include <vector>

namespace folioport::html::writer {

/// The rows or columns of a grid in which a cell begins; HTML allows no others.
class Tracks {
public:
    void add(std::int64_t start) { starts_.push_back(start); }
    /// Comes before a question.
    void complete() {
        std::ranges::sort(starts_);
        starts_.erase(std::unique(starts_.begin(), starts_.end()), starts_.end());
    }
    std::int64_t countIn(std::int64_t first, std::int64_t count) const {
        return std::ranges::lower_bound(starts_, first + count) - std::ranges::lower_bound(starts_, first);
    }

private:
    std::vector<std::int64_t> starts_;
};

}  // namespace folioport::html::writer
