#pragma once

#include <atomic>
#include <condition_variable>
#include <cstddef>
#include <cstdint>
#include <filesystem>
#include <mutex>
#include <stop_token>
#include <thread>
#include <vector>

#include "components/engine/batch/CTimeMeasurer.h"
#include "components/engine/batch/ConversionTask.h"
#include "components/engine/batch/NotificationQueue.h"
#include "interfaces/IKwOfficeFilesCache.h"
#include "interfaces/IKwOfficeUniversalConverter.h"
#include "platform/object/Ref.h"

namespace folioport::engine {

/// One batch from its start to its end: the tasks, the threads that work on them, how far they have come and what the
/// client hasn't been told yet.
class FolioportManager {
public:
    using State = IKwOfficeUniversalConverter::State;

    struct Settings {
        int threadCount = 1;
        std::filesystem::path temporaryFolder;
        Ref<IKwOfficeFilesCache> cache;
    };

    /// The batch counts as running from here on, also while it waits for StartWorkers().
    FolioportManager(std::vector<ConversionTask> tasks, Settings settings);
    /// Stops the workers and waits for them.
    ~FolioportManager();

    void StartWorkers();
    void joinWorkers() { workers_.clear(); }
    void Stop();
    bool Suspend();
    bool Resume();
    State Status() const;
    double GetElapsedTime() const;
    double GetEstimatedTime() const;

    bool isStopped() const { return stop_.stop_requested(); }
    Notifications takeNotifications(std::stop_token stop) { return notifications_.take(std::move(stop)); }
    /// An error holds all workers until the client has answered it.
    void errorsAnswered(std::size_t count);

    // For the workers:

    const Settings& settings() const { return settings_; }
    std::stop_token stopToken() const { return stop_.get_token(); }
    /// Waits while the batch is held; null when the worker's time has come.
    const ConversionTask* takeTask();
    /// Waits while the batch is held; throws Cancelled when it has been stopped.
    void checkpoint();
    void fileStarted(std::int32_t id) { notifications_.addStartedFile(id); }
    void fileCompleted(std::int32_t id) { notifications_.addCompletedFile(id); }
    void fileFailed(TaskError error);
    void fileProgressed(std::int32_t id, std::int32_t from, std::int32_t to);
    /// The task counts as done, however it ended.
    void taskEnded(std::int32_t progress);

private:
    bool isIdle() const { return isFinished_ || isStopped(); }
    bool isHeld() const { return isSuspended_ || unansweredErrors_ > 0; }
    void releaseIfFree();
    void waitWhileHeld(std::unique_lock<std::mutex>& lock);
    std::int32_t addProgress(std::int32_t progress);

    const std::vector<ConversionTask> tasks_;
    const Settings settings_;
    NotificationQueue notifications_;
    std::atomic<std::int64_t> progress_ = 0;  // 1,000,000 for each task that is done
    std::stop_source stop_;

    mutable std::mutex mutex_;
    std::condition_variable_any released_;
    CTimeMeasurer clock_;
    std::size_t nextTask_ = 0;
    std::size_t runningWorkers_ = 0;
    std::size_t unansweredErrors_ = 0;
    bool isSuspended_ = false;
    bool isFinished_ = false;

    std::vector<std::jthread> workers_;
};

}  // namespace folioport::engine
