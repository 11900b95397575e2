#pragma once

#include <mutex>
#include <unordered_map>
#include <utility>

namespace folioport::pdfreader {

/// Adds up what the pages of a document have cost. A page that is drawn again counts once. Any number of threads may
/// use it.
class WorkOfPages {
public:
    /// In nanoseconds. Answers the sum.
    double add(int page, double work) {
        const std::lock_guard lock(mutex_);
        return sum_ += work - std::exchange(ofPages_[page], work);
    }

private:
    std::mutex mutex_;
    double sum_ = 0;
    std::unordered_map<int, double> ofPages_;
};

}  // namespace folioport::pdfreader
