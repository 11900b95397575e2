#pragma once

#include <chrono>
#include <condition_variable>
#include <cstdint>
#include <mutex>
#include <stop_token>
#include <string>
#include <unordered_map>
#include <vector>

#include "platform/object/Result.h"

namespace folioport::engine {

struct TaskError {
    HRESULT code;
    std::int32_t id;
    std::string description;
};

struct FileProgress {
    std::int32_t id;
    std::int32_t progress;
};

/// What has happened in a batch since its client was last told.
struct Notifications {
    std::vector<std::int32_t> startedFiles;
    std::vector<FileProgress> fileProgress;  // the latest of each file
    std::vector<std::int32_t> completedFiles;
    std::vector<TaskError> errors;
    std::int32_t progress = -1;  // of the whole batch; -1 when it hasn't risen
    bool isFinished = false;
};

/// Gathers what the workers of one batch do, until the notifier takes it.
class NotificationQueue {
public:
    void addStartedFile(std::int32_t id);
    void addFileProgress(std::int32_t id, std::int32_t progress);
    void addCompletedFile(std::int32_t id);
    void addProgress(std::int32_t progress);
    void addError(TaskError error);
    void finish();

    /// Waits until there is something to tell, and lets at least 200 ms pass between two answers. An error, the end of
    /// the batch and a stop request are answered at once.
    Notifications take(std::stop_token stop);

private:
    template <class Change>
    void add(bool isUrgent, Change&& change);

    std::mutex mutex_;
    std::condition_variable_any changed_;
    Notifications waiting_;
    std::unordered_map<std::int32_t, std::size_t> fileProgressIndex_;
    bool isEmpty_ = true;
    bool isUrgent_ = false;
    std::chrono::steady_clock::time_point lastTaken_{};
};

}  // namespace folioport::engine
