#include "components/image/forEachPage.h"

#include <algorithm>
#include <atomic>
#include <condition_variable>
#include <future>
#include <mutex>
#include <thread>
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
    PageWorkers(std::int32_t count, const PageWork& work) : work_(work), steps_(count), lead_(2 * coreCount()) {
        for (std::promise<PageStep>& step : steps_) futures_.push_back(step.get_future());
        for (int left = std::min(count, coreCount()); left > 0; --left) {
            threads_.emplace_back([this](std::stop_token stop) { run(stop); });
        }
    }
    ~PageWorkers() {
        for (std::jthread& thread : threads_) thread.request_stop();
    }

    bool waitFor(std::int32_t page, std::chrono::milliseconds time) const {
        return futures_[page].wait_for(time) == std::future_status::ready;
    }

    void takeStep(std::int32_t page) {
        const PageStep step = futures_[page].get();
        step();
        lead_.give();
    }

private:
    void run(const std::stop_token& stop) {
        while (lead_.take(stop) && coresOfProcess().take(stop)) {
            const std::int32_t page = next_++;
            const bool isPage = page < std::ssize(steps_);
            if (isPage) workOn(page, stop);
            coresOfProcess().give();
            if (!isPage) return;
        }
    }

    void workOn(std::int32_t page, const std::stop_token& stop) try {
        steps_[page].set_value(work_(page, stop));
    } catch (...) {
        steps_[page].set_exception(std::current_exception());
    }

    const PageWork& work_;
    std::vector<std::promise<PageStep>> steps_;
    std::vector<std::future<PageStep>> futures_;
    Permits lead_;  // how many pages the work may be ahead of the steps
    std::atomic<std::int32_t> next_ = 0;
    std::vector<std::jthread> threads_;
};

}  // namespace

void forEachPage(std::int32_t count, const PageWork& work, const std::function<void(std::int32_t)>& progress) {
    // A component hears of a cancel only as the answer to its progress.
    constexpr std::chrono::milliseconds longestSilence{50};
    progress(0);
    PageWorkers workers(count, work);
    for (std::int32_t page = 0; page < count; ++page) {
        while (!workers.waitFor(page, longestSilence)) progress(page);
        workers.takeStep(page);
        progress(page + 1);
    }
}

}  // namespace folioport::image
