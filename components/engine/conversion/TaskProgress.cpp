#include "components/engine/conversion/TaskProgress.h"

#include <algorithm>

#include "interfaces/ProgressListener.h"
#include "platform/object/Failure.h"

namespace folioport::engine {

void TaskProgress::setWindow(double low, double high) {
    window_ = {low, high};
    OnProgress(0, 0);
}

void TaskProgress::OnProgress(std::int32_t, std::int32_t percent) {
    if (!isMeant()) return;
    const std::int32_t progress = std::min(window_.scale(percent), wholeProgress);
    if (progress <= reported_) return;
    manager_.fileProgressed(id_, reported_, progress);
    reported_ = progress;
}

void TaskProgress::OnProgressEx(std::int32_t id, std::int32_t percent, std::int16_t& cancel) {
    if (!isMeant()) return;
    try {
        manager_.checkpoint();
        OnProgress(id, percent);
    } catch (const Cancelled&) {
        cancel = 1;
    }
}

}  // namespace folioport::engine
