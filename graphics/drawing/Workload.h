#pragma once

#include <cstddef>
#include <memory>
#include <string>

namespace folioport::graphics {

/// Adds up the work for one page, which a few bytes can multiply without end. Whoever takes longer for more pixels,
/// edges or samples counts them here, before or while it works on them.
///
/// Work is told in nanoseconds, as an ordinary machine takes them, so that every machine refuses the same pages. Copies
/// share one sum, which one thread uses at a time.
class Workload {
public:
    /// Takes any amount.
    Workload() = default;

    /// Begins a new sum, for all copies. Beyond `most` each count throws a Failure with this text.
    void restart(double most, std::string failure);
    void count(double nanoseconds) const {
        if (sum_ && (sum_->remaining -= nanoseconds) < 0) refuse();
    }
    /// For each of a list that is made or gone through. One that is larger than the processor's caches takes several
    /// times as long.
    void countEach(std::size_t length, double nanoseconds) const {
        constexpr std::size_t longList = 100'000;
        count(nanoseconds * length * (length > longList ? 8 : 1));
    }
    bool operator==(const Workload&) const = default;
    /// In nanoseconds; without a sum 0.
    double remaining() const { return sum_ ? sum_->remaining : 0; }
    /// For a page that is too much in another way.
    [[noreturn]] void refuse() const;

private:
    struct Sum {
        double remaining;
        std::string failure;
    };

    std::shared_ptr<Sum> sum_;
};

}  // namespace folioport::graphics
