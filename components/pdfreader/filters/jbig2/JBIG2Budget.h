#pragma once

#include <algorithm>
#include <cstdint>
#include <functional>

#include "components/pdfreader/filters/jbig2/JBIG2Damage.h"

namespace folioport::pdfreader {

/// Bounds the time and the memory of one stream. Its unit is the work of decoding one pixel.
class JBIG2Budget {
public:
    /// Enough for the largest page, and too little to fill 1 GiB.
    static constexpr std::int64_t usual = 1 << 30;
    static constexpr std::int64_t perRow = 8;     // that is decoded or placed
    static constexpr std::int64_t perTurn = 256;  // of a loop over segments, symbols or lines

    JBIG2Budget(std::int64_t units, std::function<bool()> isStopped)
        : granted_(units), left_(units), isStopped_(std::move(isStopped)) {}

    /// Throws JBIG2Damage when it is used up or a stop is asked for, and ever after.
    void spend(std::int64_t units) {
        if ((left_ -= units) < nextCheck_) check();
    }
    void spendOnMemory(std::int64_t bytes) {
        memory_ += perByte * bytes;
        spend(perByte * bytes);
    }
    /// For long work that was paid in advance.
    void check() {
        constexpr std::int64_t betweenChecks = 1 << 18;
        if (isStopped_()) left_ = -1;
        requireSoundJBIG2(left_ >= 0);
        nextCheck_ = std::max<std::int64_t>(left_ - betweenChecks, 0);
    }
    std::int64_t spent() const { return granted_ - left_; }
    /// Without the memory, which takes next to no time.
    std::int64_t spentOnWork() const { return spent() - memory_; }

private:
    static constexpr std::int64_t perByte = 4;

    std::int64_t granted_;
    std::int64_t left_;
    std::int64_t memory_ = 0;
    std::int64_t nextCheck_ = left_;
    std::function<bool()> isStopped_;
};

}  // namespace folioport::pdfreader
