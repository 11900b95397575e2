/*
 * Runs a task's work again at each call until it reports success; an exception leaves the task
 * undone.
 */
#include "app/itemview/tasks/UcpTask.h"

namespace folioport::itemview {

bool UcpTask::Run(const std::stop_token& stop) {
    if (!isDone_) isDone_ = Process(stop);
    return isDone_;
}

}  // namespace folioport::itemview
