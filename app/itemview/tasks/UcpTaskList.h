#pragma once

#include <deque>
#include <functional>
#include <memory>
#include <mutex>

#include "app/itemview/tasks/UcpTask.h"

namespace folioport::itemview {

/// Tasks in their order, for any number of threads.
class UcpTaskList {
public:
    explicit UcpTaskList(std::function<void()> onAdd = {}) : onAdd_(std::move(onAdd)) {}

    /// Answers its index; -1 for no task.
    int Add(std::shared_ptr<UcpTask> task);
    /// Answers the task, or null when it isn't here. Of several entries the first goes.
    std::shared_ptr<UcpTask> Remove(const UcpTask* task);
    /// The first task leaves the list; null when there is none.
    std::shared_ptr<UcpTask> takeFirst();
    void Move(int from, int to);
    void Clear();

    /// Null outside the list.
    std::shared_ptr<UcpTask> GetItem(int index) const;
    int GetCount() const;

private:
    mutable std::mutex mutex_;
    std::deque<std::shared_ptr<UcpTask>> tasks_;
    const std::function<void()> onAdd_;  // called after each task, without the lock
};

}  // namespace folioport::itemview
