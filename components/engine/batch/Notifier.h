#pragma once

#include <condition_variable>
#include <deque>
#include <memory>
#include <mutex>
#include <stop_token>

#include "components/engine/batch/FolioportManager.h"
#include "interfaces/IKwOfficeUniversalConverter.h"
#include "platform/object/Listeners.h"

namespace folioport::engine {

/// Runs the batches of one engine, one after another, and tells its client about them. All this happens on the thread
/// that calls run(), which doesn't need the engine: a client may let go of it inside any event.
class Notifier {
public:
    /// Ends soon after `released` asks for it; no further event is raised then.
    void run(std::stop_token released);
    void add(std::shared_ptr<FolioportManager> batch);

    Listeners<BatchListener>& listeners() { return listeners_; }

private:
    std::shared_ptr<FolioportManager> nextBatch(std::stop_token released);
    void runBatch(FolioportManager& batch, std::stop_token released);

    Listeners<BatchListener> listeners_;
    std::mutex mutex_;
    std::condition_variable_any added_;
    std::deque<std::shared_ptr<FolioportManager>> batches_;
};

}  // namespace folioport::engine
