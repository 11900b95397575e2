/*
 * Takes waiting tasks one at a time and runs them on the calling thread or on a worker, with
 * events before, between and after them. Start sets the busy flag and enters ProcessTasks;
 * nextTask hands out tasks and clears the flag when there is none or the run has to end. The
 * function tell raises an event directly or, on the worker, posts it.
 */
#include "app/itemview/tasks/UcpTaskProcessor.h"

#include "app/itemview/container/raiseEvent.h"

namespace folioport::itemview {

UcpTaskProcessor::UcpTaskProcessor(Post post, UcpTaskMode mode)
    : post_(std::move(post)), mode_(mode), pending_([this] {
          if (mode_ == UcpTaskMode::callerAtOnce || mode_ == UcpTaskMode::workerAtOnce) Start();
      }) {}

UcpTaskProcessor::~UcpTaskProcessor() { Stop(); }

void UcpTaskProcessor::SetMode(UcpTaskMode mode) {
    if (!Busy()) mode_ = mode;
}

bool UcpTaskProcessor::Busy() const {
    const std::lock_guard lock(mutex_);
    return isBusy_;
}

void UcpTaskProcessor::Start() {
    std::unique_lock lock(mutex_);
    if (isBusy_ || pending_.GetCount() == 0) return;
    stop_ = std::stop_source();
    if (mode_ == UcpTaskMode::worker || mode_ == UcpTaskMode::workerAtOnce) {
        // Assigning joins a worker left from an earlier run. That can't block on the mutex held
        // here: it cleared the flag in nextTask and has only OnFinish left to post.
        worker_ = std::jthread([this, stop = stop_.get_token()] { ProcessTasks(true, stop); });
        isBusy_ = true;
        return;
    }
    isBusy_ = true;
    lock.unlock();
    const std::weak_ptr<void> life = life_;
    try {
        ProcessTasks(false, stop_.get_token());
    } catch (...) {  // from an event
        // If OnFinish itself threw, the flag is already clear and the event isn't raised again.
        if (!life.expired() && Busy()) {
            nextTask(false);
            raiseEvent(OnFinish, this);
        }
        throw;
    }
}

void UcpTaskProcessor::Stop() {
    stop_.request_stop();
    if (worker_.joinable()) worker_.join();
}

void UcpTaskProcessor::ProcessTasks(bool isWorker, const std::stop_token& stop) {
    if (!tell(isWorker, [this] { raiseEvent(OnStart, this); })) return;
    bool hasFailed = false;
    while (const auto task = nextTask(!hasFailed && !stop.stop_requested())) {
        try {
            task->Run(stop);
        } catch (...) {
            // The next round asks nextTask(false), so the remaining tasks stay in the list.
            hasFailed = true;
        }
        if (!tell(isWorker, [this, task] { raiseEvent(OnTaskComplete, this, task); })) return;
    }
    tell(isWorker, [this] { raiseEvent(OnFinish, this); });
}

/// Null ends the run.
std::shared_ptr<UcpTask> UcpTaskProcessor::nextTask(bool goesOn) {
    const std::lock_guard lock(mutex_);
    auto task = goesOn ? pending_.takeFirst() : nullptr;
    isBusy_ = task != nullptr;
    return task;
}

/// False when the event has ended the processor.
bool UcpTaskProcessor::tell(bool isWorker, std::function<void()> event) {
    const std::weak_ptr<void> life = life_;
    if (!isWorker) {
        event();
        return !life.expired();
    }
    post_([life, event = std::move(event)] {
        if (!life.expired()) event();
    });
    return true;
}

}  // namespace folioport::itemview
