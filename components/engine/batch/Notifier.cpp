/*
 * Takes batches from a queue and sees each through before it fetches the next. For the current
 * batch it starts the workers, turns each bundle of news into client events, and answers errors so
 * that held workers can go on. Two things silence it: a stopped batch gets no more events but its
 * end, while a release of the notifier suppresses even that.
 */
#include "components/engine/batch/Notifier.h"

#include <utility>

#include "interfaces/ProgressListener.h"

namespace folioport::engine {

void Notifier::run(std::stop_token released) {
    while (const auto batch = nextBatch(released)) runBatch(*batch, released);
}

void Notifier::add(std::shared_ptr<FolioportManager> batch) {
    {
        std::lock_guard lock(mutex_);
        batches_.push_back(std::move(batch));
    }
    added_.notify_one();
}

std::shared_ptr<FolioportManager> Notifier::nextBatch(std::stop_token released) {
    std::unique_lock lock(mutex_);
    added_.wait(lock, released, [&] { return !batches_.empty(); });
    // Checked even when a batch is waiting: after a release, queued batches are no longer started.
    if (released.stop_requested()) return nullptr;
    auto batch = std::move(batches_.front());
    batches_.pop_front();
    return batch;
}

void Notifier::runBatch(FolioportManager& batch, std::stop_token released) {
    const auto tell = [&](auto&& event) {
        // Asked anew for each event, since the client may stop the batch inside the one before.
        if (!released.stop_requested() && !batch.isStopped()) listeners_.notify(event);
    };
    std::int32_t lastProgress = -1;

    batch.StartWorkers();
    for (bool isFinished = false; !isFinished && !released.stop_requested();) {
        // Waits on the notifier's token, not the batch's. A stopped batch is still followed until
        // its last worker has left and reported the end.
        const Notifications news = batch.takeNotifications(released);
        isFinished = news.isFinished;
        for (const std::int32_t id : news.startedFiles) tell([&](auto& client) { client.OnDestinationFileStart(id); });
        for (const auto& [id, progress] : news.fileProgress) {
            tell([&](auto& client) { client.OnProcessFile(progress, id); });
        }
        for (const std::int32_t id : news.completedFiles) {
            tell([&](auto& client) { client.OnDestinationFileComplete(id); });
        }
        // Passes on rising values only; -1 means no news. The full value is kept for the end, so
        // that it is told once.
        if (news.progress > lastProgress && news.progress < wholeProgress) {
            lastProgress = news.progress;
            tell([&](auto& client) { client.OnProcess(lastProgress); });
        }
        for (const TaskError& error : news.errors) {
            std::int16_t cancel = 0;
            tell([&](auto& client) { client.OnError(error.code, error.id); });
            tell([&](auto& client) { client.OnErrorWide(error.description, cancel); });
            if (cancel == 1) batch.Stop();
        }
        // Comes after all errors of the bundle have been told, and lets the workers go on. If the
        // batch was stopped, the stop request has woken them already.
        if (!batch.isStopped()) batch.errorsAnswered(news.errors.size());
    }

    // All workers are gone before the client hears of the end, so none still writes a file when
    // OnComplete() is raised.
    batch.joinWorkers();
    // Unlike tell(), this ignores a stop: a stopped batch too ends with full progress and
    // OnComplete().
    const auto tellEnd = [&](auto&& event) {
        if (!released.stop_requested()) listeners_.notify(event);
    };
    tellEnd([](auto& client) { client.OnProcess(wholeProgress); });
    tellEnd([](auto& client) { client.OnComplete(); });
}

}  // namespace folioport::engine
