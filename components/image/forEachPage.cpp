#include "components/image/forEachPage.h"

#include <algorithm>
#include <atomic>
#include <condition_variable>
#include <exception>
#include <mutex>
#include <thread>
#include <utility>
#include <vector>

#include <sched.h>

namespace folioport::image {

namespace {

/// Those that the calling thread may use.
int coreCount() {
    cpu_set_t cores;
    return sched_getaffinity(0, sizeof cores, &cores) == 0 ? CPU_COUNT(&cores) : 1;
}

/// A semaphore whose wait can be stopped.
class Permits {
public:
    explicit Permits(int count) : count_(count) {}

    /// False after a stop.
    bool take(const std::stop_token& stop) {
        std::unique_lock lock(mutex_);
        if (!given_.wait(lock, stop, [&] { return count_ > 0; }) || stop.stop_requested()) return false;
        --count_;
        return true;
    }

    void give() {
        std::lock_guard lock(mutex_);
        ++count_;
        given_.notify_all();
    }

private:
    std::mutex mutex_;
    std::condition_variable_any given_;
    int count_;
};

Permits& coresOfProcess() {
    static Permits cores(coreCount());
    return cores;
}

/// The threads of one load or save. They keep their caches from page to page.
class PageWorkers {
public:
    PageWorkers(std::int32_t count, const PageWork& work, const std::stop_token& stop)
        : work_(work), steps_(count), lead_(2 * coreCount()), relay_(stop, [this] { stop_.request_stop(); }) {
        for (int left = std::min(count, coreCount()); left > 0; --left) threads_.emplace_back([this] { run(); });
    }
    ~PageWorkers() { stop_.request_stop(); }

    /// Whether the page's work is done within `time`. A stop ends the wait.
    bool waitFor(std::int32_t page, std::chrono::milliseconds time) {
        std::unique_lock lock(mutex_);
        return isDone_.wait_for(lock, stop_.get_token(), time, [&] { return steps_[page] != nullptr; });
    }

    void takeStep(std::int32_t page) {
        const PageStep step = std::exchange(steps_[page], nullptr);
        step();
        lead_.give();
    }

private:
    void run() {
        const std::stop_token stop = stop_.get_token();
        while (lead_.take(stop) && coresOfProcess().take(stop)) {
            const std::int32_t page = next_++;
            const bool isPage = page < std::ssize(steps_);
            if (isPage) workOn(page, stop);
            coresOfProcess().give();
            if (!isPage) return;
        }
    }

    void workOn(std::int32_t page, const std::stop_token& stop) {
        PageStep step;
        try {
            step = work_(page, stop);
        } catch (...) {
            step = [failure = std::current_exception()] { std::rethrow_exception(failure); };
        }
        std::lock_guard lock(mutex_);
        steps_[page] = std::move(step);
        isDone_.notify_one();
    }

    const PageWork& work_;
    std::mutex mutex_;
    std::condition_variable_any isDone_;
    std::vector<PageStep> steps_;  // empty until the page's work is done
    Permits lead_;                 // how many pages the work may be ahead of the steps
    std::atomic<std::int32_t> next_ = 0;
    std::stop_source stop_;
    std::stop_callback<std::function<void()>> relay_;
    std::vector<std::jthread> threads_;
};

}  // namespace

void forEachPage(std::int32_t count, const PageWork& work, const std::function<void(std::int32_t)>& progress,
                 const std::stop_token& stop) {
    // Who hears the progress can only answer it.
    constexpr std::chrono::milliseconds longestSilence{50};
    progress(0);
    PageWorkers workers(count, work, stop);
    for (std::int32_t page = 0; page < count; ++page) {
        while (!workers.waitFor(page, longestSilence)) progress(page);
        workers.takeStep(page);
        progress(page + 1);
    }
}

}  // namespace folioport::image
