/*
 * Shares the tasks of one batch among worker threads and keeps its state: running, held, stopped
 * or finished. Workers fetch tasks with takeTask() and call checkpoint() in between, and both
 * block while the client has suspended the batch or owes an answer to an error. One mutex guards
 * this state, while news for the client goes through a queue with a lock of its own. The last
 * worker to leave marks the batch as finished.
 */
#include "components/engine/batch/FolioportManager.h"

#include <algorithm>
#include <system_error>
#include <utility>

#include "components/engine/conversion/Folioport.h"
#include "interfaces/ProgressListener.h"
#include "platform/object/Failure.h"

namespace folioport::engine {

FolioportManager::FolioportManager(std::vector<ConversionTask> tasks, Settings settings)
    : tasks_(std::move(tasks)), settings_(std::move(settings)) {}

FolioportManager::~FolioportManager() {
    Stop();
    joinWorkers();
}

void FolioportManager::StartWorkers() {
    const std::size_t count = isStopped() ? 0 : std::min<std::size_t>(tasks_.size(), settings_.threadCount);
    std::lock_guard lock(mutex_);
    // The lock is held while threads start, so a new worker waits in takeTask() until it has been
    // counted. Otherwise the first could bring the count back to 0 and end the batch early.
    try {
        while (workers_.size() < count) {
            workers_.emplace_back([this] { Folioport(*this).Execute(); });
            ++runningWorkers_;
        }
    } catch (const std::system_error& error) {
        // Fewer threads do the same work, but one there must be.
        if (workers_.empty()) notifications_.addError({errorUnexpected, -1, error.what()});
    }
    // Without a worker nobody would reach the end of takeTask(), so the end is announced here,
    // also for a batch stopped before its start.
    if (workers_.empty()) {
        isFinished_ = true;
        notifications_.finish();
    }
}

void FolioportManager::Stop() {
    {
        std::lock_guard lock(mutex_);
        if (isFinished_) return;  // what its client hasn't been told yet still counts
    }
    // Asked for without the lock, because request_stop() runs registered callbacks on this very
    // thread, and one that needs the mutex would deadlock.
    stop_.request_stop();
    std::lock_guard lock(mutex_);
    clock_.resume();
}

bool FolioportManager::Suspend() {
    std::lock_guard lock(mutex_);
    if (isIdle() || isSuspended_) return false;
    isSuspended_ = true;
    clock_.pause();
    return true;
}

bool FolioportManager::Resume() {
    std::lock_guard lock(mutex_);
    if (isIdle() || !isSuspended_) return false;
    isSuspended_ = false;
    // Ends only the client's own pause: with an error still unanswered the workers stay held and
    // the clock stands still.
    releaseIfFree();
    return true;
}

void FolioportManager::errorsAnswered(std::size_t count) {
    std::lock_guard lock(mutex_);
    // Limited, because StartWorkers() queues an error that isn't counted here, and an unsigned
    // count would wrap around below 0.
    unansweredErrors_ -= std::min(count, unansweredErrors_);
    releaseIfFree();
}

void FolioportManager::releaseIfFree() {
    if (isHeld()) return;
    clock_.resume();
    released_.notify_all();
}

FolioportManager::State FolioportManager::Status() const {
    std::lock_guard lock(mutex_);
    if (isIdle()) return State::idle;
    return isHeld() ? State::suspended : State::running;
}

double FolioportManager::GetElapsedTime() const {
    std::lock_guard lock(mutex_);
    return clock_.elapsedSeconds();
}

double FolioportManager::GetEstimatedTime() const {
    const double whole = double{wholeProgress} * tasks_.size();
    const double done = progress_;
    // With 4 tasks, 1,000,000 done after 10 s leaves 3,000,000, so 30 s more. Before any progress
    // there is no rate to go by, hence -1.
    return done > 0 ? GetElapsedTime() * (whole - done) / done : -1;
}

const ConversionTask* FolioportManager::takeTask() {
    std::unique_lock lock(mutex_);
    waitWhileHeld(lock);
    // Taken under the lock, so no two workers get the same task. The pointer stays valid because
    // the vector is const.
    if (!isStopped() && nextTask_ < tasks_.size()) return &tasks_[nextTask_++];
    if (--runningWorkers_ == 0) {
        isFinished_ = true;
        notifications_.finish();
    }
    return nullptr;
}

void FolioportManager::checkpoint() {
    std::unique_lock lock(mutex_);
    waitWhileHeld(lock);
    if (isStopped()) throw Cancelled();
}

void FolioportManager::waitWhileHeld(std::unique_lock<std::mutex>& lock) {
    // A stop request ends the wait even while the batch is held, so callers must check isStopped()
    // afterwards.
    if (isHeld()) released_.wait(lock, stop_.get_token(), [&] { return !isHeld(); });
}

void FolioportManager::fileFailed(TaskError error) {
    {
        std::lock_guard lock(mutex_);
        // A stopped batch gets no more answers from the notifier, so nothing may be counted as
        // waiting for one.
        if (isStopped()) return;
        // Counted before the error is queued. The other way round, the answer could come first,
        // find nothing to subtract, and leave the batch held for good.
        ++unansweredErrors_;
        clock_.pause();
    }
    notifications_.addError(std::move(error));
}

void FolioportManager::fileProgressed(std::int32_t id, std::int32_t from, std::int32_t to) {
    notifications_.addFileProgress(id, to);
    notifications_.addProgress(addProgress(to - from));
}

void FolioportManager::taskEnded(std::int32_t progress) {
    // Adds what the task hasn't reported: one that failed at 300,000 still contributes the other
    // 700,000.
    notifications_.addProgress(addProgress(wholeProgress - progress));
}

std::int32_t FolioportManager::addProgress(std::int32_t progress) {
    // The mean over all tasks: with 4 of them, one done and one half done, 1,500,000 / 4 =
    // 375,000. Workers may queue their results out of order, which the queue evens out by keeping
    // the highest.
    return static_cast<std::int32_t>((progress_ += progress) / static_cast<std::int64_t>(tasks_.size()));
}

}  // namespace folioport::engine
