/*
 * Collects news from many workers and hands it over in bundles to the one thread that calls
 * take(). Every kind of news passes through add(), which changes the waiting bundle under the lock
 * and decides whether to wake that thread. Repeated progress is merged, so a busy batch doesn't
 * flood its client.
 */
#include "components/engine/batch/NotificationQueue.h"

#include <algorithm>
#include <utility>

namespace folioport::engine {

namespace {

constexpr std::chrono::milliseconds interval{200};

}  // namespace

template <class Change>
void NotificationQueue::add(bool isUrgent, Change&& change) {
    bool wakesNotifier = isUrgent;
    {
        std::lock_guard lock(mutex_);
        change();
        // Only the first news of a bundle or an urgent one wakes the reader; the rest joins a
        // bundle it already knows of.
        wakesNotifier |= isEmpty_;
        isEmpty_ = false;
        isUrgent_ |= isUrgent;
    }
    if (wakesNotifier) changed_.notify_one();
}

void NotificationQueue::addStartedFile(std::int32_t id) {
    add(false, [&] { waiting_.startedFiles.push_back(id); });
}

void NotificationQueue::addFileProgress(std::int32_t id, std::int32_t progress) {
    add(false, [&] {
        // Maps an id to its place in the vector. If file 7 reports 100 and then 250 before the
        // next take(), one entry with 250 remains.
        const auto [known, isNew] = fileProgressIndex_.try_emplace(id, waiting_.fileProgress.size());
        if (isNew) {
            waiting_.fileProgress.push_back({id, progress});
        } else {
            waiting_.fileProgress[known->second].progress = progress;
        }
    });
}

void NotificationQueue::addCompletedFile(std::int32_t id) {
    add(false, [&] { waiting_.completedFiles.push_back(id); });
}

void NotificationQueue::addProgress(std::int32_t progress) {
    add(false, [&] { waiting_.progress = std::max(waiting_.progress, progress); });
}

void NotificationQueue::addError(TaskError error) {
    add(true, [&] { waiting_.errors.push_back(std::move(error)); });
}

void NotificationQueue::finish() {
    add(true, [&] { waiting_.isFinished = true; });
}

Notifications NotificationQueue::take(std::stop_token stop) {
    std::unique_lock lock(mutex_);
    changed_.wait(lock, stop, [&] { return !isEmpty_; });
    // If the last bundle left at 0 ms, news at 50 ms waits until 200 ms, while news at 350 ms
    // leaves at once. A stop request ends both waits, so the bundle may be empty.
    changed_.wait_until(lock, stop, lastTaken_ + interval, [&] { return isUrgent_; });
    lastTaken_ = std::chrono::steady_clock::now();
    isEmpty_ = true;
    isUrgent_ = false;
    // The places refer to the vector that is about to be handed over and would be wrong for the
    // next one.
    fileProgressIndex_.clear();
    return std::exchange(waiting_, {});
}

}  // namespace folioport::engine
