/*
 * Hands out the allowed work in slices of at most 100e6 nanoseconds, so that a count usually just
 * subtracts, and the listener and the limit get their turn when a slice is used up.
 */
#include "graphics/drawing/Workload.h"

#include <algorithm>

#include "platform/object/Failure.h"

namespace folioport::graphics {

void Workload::restart(double most, std::string failure, std::function<void(double)> hear) {
    if (!sum_) sum_ = std::make_shared<Sum>();
    *sum_ = {most, std::move(failure), std::move(hear)};
}

void Workload::beginSlice() const {
    constexpr double longestSlice = 100e6;
    // The slice is already below 0 here, which charges its overrun to the rest: a slice of -10e6
    // and a rest of 50e6 leave 40e6.
    const double left = remaining();
    if (sum_->hear) sum_->hear(sum_->most - left);
    if (left < 0) refuse();
    sum_->slice = std::min(left, longestSlice);
    sum_->rest = left - sum_->slice;
}

void Workload::refuse() const { throw Failure(errorFileFormat, sum_ ? sum_->failure : "it is too complex"); }

}  // namespace folioport::graphics
