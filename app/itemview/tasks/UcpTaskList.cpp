/*
 * Keeps shared tasks in a queue, each access under one mutex, so that several threads can add,
 * take, reorder and count them. Indices are a snapshot: another thread may shift them as soon as
 * the lock is gone.
 */
#include "app/itemview/tasks/UcpTaskList.h"

#include <algorithm>

namespace folioport::itemview {

int UcpTaskList::Add(std::shared_ptr<UcpTask> task) {
    if (!task) return -1;
    int index;
    {
        const std::lock_guard lock(mutex_);
        index = static_cast<int>(tasks_.size());
        tasks_.push_back(std::move(task));
    }
    // Called after the lock has ended, as the callback may use the list itself: the processor's
    // asks GetCount, which would block on the same mutex.
    if (onAdd_) onAdd_();
    return index;
}

std::shared_ptr<UcpTask> UcpTaskList::Remove(const UcpTask* task) {
    const std::lock_guard lock(mutex_);
    const auto place = std::ranges::find(tasks_, task, &std::shared_ptr<UcpTask>::get);
    if (place == tasks_.end()) return nullptr;
    const std::shared_ptr<UcpTask> removed = std::move(*place);
    tasks_.erase(place);
    return removed;
}

std::shared_ptr<UcpTask> UcpTaskList::takeFirst() {
    const std::lock_guard lock(mutex_);
    if (tasks_.empty()) return nullptr;
    const std::shared_ptr<UcpTask> first = std::move(tasks_.front());
    tasks_.pop_front();
    return first;
}

void UcpTaskList::Move(int from, int to) {
    const std::lock_guard lock(mutex_);
    const int count = static_cast<int>(tasks_.size());
    if (from < 0 || from >= count || to < 0 || to >= count) return;
    const auto first = tasks_.begin();
    // The task moves and those between close the gap: with a b c d e, Move(1, 3) gives a c d b e.
    if (from < to) {
        std::rotate(first + from, first + from + 1, first + to + 1);
    } else {
        std::rotate(first + to, first + from, first + from + 1);
    }
}

void UcpTaskList::Clear() {
    // Declared before the lock, so destroyed after it: a task's destructor may then use the list.
    std::deque<std::shared_ptr<UcpTask>> tasks;  // end without the lock
    const std::lock_guard lock(mutex_);
    tasks.swap(tasks_);
}

std::shared_ptr<UcpTask> UcpTaskList::GetItem(int index) const {
    const std::lock_guard lock(mutex_);
    return index >= 0 && index < static_cast<int>(tasks_.size()) ? tasks_[index] : nullptr;
}

int UcpTaskList::GetCount() const {
    const std::lock_guard lock(mutex_);
    return static_cast<int>(tasks_.size());
}

}  // namespace folioport::itemview
