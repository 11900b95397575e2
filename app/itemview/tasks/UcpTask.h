#pragma once

#include <atomic>
#include <stop_token>

namespace folioport::itemview {

/// A piece of work that a `UcpTaskProcessor` does, mostly in the background.
class UcpTask {
public:
    virtual ~UcpTask() = default;

    /// Works unless it is done already, and answers whether it is now.
    bool Run(const std::stop_token& stop = {});
    bool Done() const { return isDone_; }

protected:
    /// False when the work has to be tried again at the next run. It may break off after a stop request.
    virtual bool Process(const std::stop_token& stop) = 0;

private:
    std::atomic<bool> isDone_ = false;
};

}  // namespace folioport::itemview
