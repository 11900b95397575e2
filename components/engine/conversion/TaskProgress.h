#pragma once

#include <cstdint>
#include <optional>
#include <thread>

#include "components/common/ProgressWindow.h"
#include "components/engine/batch/FolioportManager.h"
#include "interfaces/ProgressListener.h"

namespace folioport::engine {

/// Listens to the components that work on one task: maps their progress into the present step's part of the whole,
/// holds them while the batch is held, and ends their work when it is stopped.
class TaskProgress : public ProgressListener {
public:
    TaskProgress(FolioportManager& manager, std::int32_t id) : manager_(manager), id_(id) {}
    ~TaskProgress() { manager_.taskEnded(reported_); }

    /// The next step fills [low, high] of the task.
    void setWindow(double low, double high);
    /// From now on only calls on this thread count: a shared document also reports what others do with it.
    void listenToThisThread() { thread_ = std::this_thread::get_id(); }

    void OnProgress(std::int32_t id, std::int32_t percent) override;
    void OnProgressEx(std::int32_t id, std::int32_t percent, std::int16_t& cancel) override;

private:
    bool isMeant() const { return !thread_ || *thread_ == std::this_thread::get_id(); }

    FolioportManager& manager_;
    const std::int32_t id_;
    std::optional<std::thread::id> thread_;
    common::ProgressWindow window_;
    std::int32_t reported_ = 0;
};

}  // namespace folioport::engine
