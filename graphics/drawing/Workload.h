#pragma once

#include <cstddef>
#include <functional>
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

    /// Begins a new sum, for all copies. Beyond `most` each count throws a Failure with this text. `hear` is told the
    /// work so far, now and then, and may throw too.
    void restart(double most, std::string failure, std::function<void(double work)> hear = {});
    void count(double nanoseconds) const {
        if (sum_ && (sum_->slice -= nanoseconds) < 0) beginSlice();
    }
    /// For each of a list that is made or gone through. One that is larger than the processor's caches takes several
    /// times as long.
    void countEach(std::size_t length, double nanoseconds) const {
        constexpr std::size_t longList = 100'000;
        count(nanoseconds * length * (length > longList ? 8 : 1));
    }
    bool operator==(const Workload&) const = default;
    /// In nanoseconds; without a sum 0.
    double remaining() const { return sum_ ? sum_->slice + sum_->rest : 0; }
    /// For a page that is too much in another way.
    [[noreturn]] void refuse() const;

private:
    struct Sum {
        double most;
        std::string failure;
        std::function<void(double)> hear;
        double slice = 0;  // may be used up before anybody hears of it
        double rest = most;
    };

    void beginSlice() const;

    std::shared_ptr<Sum> sum_;
};

}  // namespace folioport::graphics
