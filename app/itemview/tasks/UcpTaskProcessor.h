#pragma once

#include <functional>
#include <memory>
#include <mutex>
#include <stop_token>
#include <thread>

#include "app/itemview/tasks/UcpTaskList.h"

namespace folioport::itemview {

/// Where tasks run, and whether a run begins as soon as one is added or at a call of `Start`.
enum class UcpTaskMode { callerAtOnce, caller, workerAtOnce, worker };

/// Runs tasks one after another. It belongs to the GUI thread, where all its events arrive. The worker never waits for
/// that thread: it posts what it has to tell, and nothing arrives once the processor is gone.
///
/// A task that throws isn't done and ends the run; the next run goes on after it.
class UcpTaskProcessor {
public:
    /// Has a function called soon on the GUI thread; called on the worker.
    using Post = std::function<void(std::function<void()>)>;

    explicit UcpTaskProcessor(Post post, UcpTaskMode mode = UcpTaskMode::callerAtOnce);
    UcpTaskProcessor(const UcpTaskProcessor&) = delete;
    UcpTaskProcessor& operator=(const UcpTaskProcessor&) = delete;
    /// Ends a run as `Stop` does.
    ~UcpTaskProcessor();

    UcpTaskMode Mode() const { return mode_; }
    /// Nothing while a run is under way.
    void SetMode(UcpTaskMode mode);
    /// Whether a run is under way.
    bool Busy() const;

    /// The tasks that wait. A running task may add others.
    UcpTaskList& Pending() { return pending_; }

    /// Begins a run when tasks wait; one that is under way takes them too.
    void Start();
    /// Ends the run after its current task, and waits for that on a worker. The other tasks go on waiting.
    void Stop();

    std::function<void(UcpTaskProcessor*)> OnStart;
    std::function<void(UcpTaskProcessor*, const std::shared_ptr<UcpTask>&)> OnTaskComplete;
    std::function<void(UcpTaskProcessor*)> OnFinish;

private:
    void ProcessTasks(bool isWorker, const std::stop_token& stop);
    std::shared_ptr<UcpTask> nextTask(bool goesOn);
    bool tell(bool isWorker, std::function<void()> event);

    const Post post_;
    UcpTaskMode mode_;  // changes only between runs
    mutable std::mutex mutex_;
    bool isBusy_ = false;  // guarded by mutex_, so that an added task is either taken or finds the run ended
    std::stop_source stop_;
    const std::shared_ptr<void> life_ = std::make_shared<char>();  // what is posted asks it for the processor
    UcpTaskList pending_;
    std::jthread worker_;
};

}  // namespace folioport::itemview
