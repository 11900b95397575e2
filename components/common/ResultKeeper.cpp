/*
 * Runs a component's work and turns its outcome into a result code and a kept text.
 */
#include "components/common/ResultKeeper.h"

#include "components/common/failureOf.h"

namespace folioport::common {

std::string ResultKeeper::LastError() const {
    std::lock_guard lock(resultMutex_);
    return lastError_;
}

HRESULT ResultKeeper::answer(const std::function<void()>& work) {
    // The work runs before the lock is taken, so LastError() needn't wait for it.
    const auto failure = failureOf(work);
    std::lock_guard lock(resultMutex_);
    if (failure) failedThread_ = std::this_thread::get_id();
    if (failedThread_ == std::this_thread::get_id()) lastError_ = failure ? failure->text() : std::string();
    return failure ? failure->code() : S_OK;
}

}  // namespace folioport::common
