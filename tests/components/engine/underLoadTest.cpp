#include <array>
#include <atomic>
#include <cstdlib>
#include <iostream>
#include <iterator>
#include <random>
#include <set>
#include <thread>

#include "platform/files/files.h"
#include "tests/components/engine/EngineTest.h"

namespace folioport::engine {
namespace {

using namespace std::chrono_literals;

#ifdef __SANITIZE_THREAD__
constexpr int batchCount = 80;
#else
constexpr int batchCount = 300;
#endif
constexpr int mostTasks = 200;

struct Script {
    std::string_view text;
    bool succeeds = true;
};
constexpr std::array scripts{Script{"plain"},
                             Script{"progress 300000\nprogress 900000"},
                             Script{"wait 1\nprogress 500000"},
                             Script{"wait 1\nfail 80040304", false},
                             Script{"progress 1000000"},
                             Script{"progress 10\nwait 2\nprogress 20"},
                             Script{"two\nlines"},
                             Script{"", false}};  // stands for a missing source

const Script& scriptOf(int task) { return scripts[task % scripts.size()]; }

/// Every third target is a text, a mere copy: its script isn't carried out.
bool isCopy(int task) { return task % 3 == 0; }
bool succeeds(int task) { return isCopy(task) ? !scriptOf(task).text.empty() : scriptOf(task).succeeds; }

std::size_t countEntries(const char* folder) {
    return std::distance(std::filesystem::directory_iterator(folder), std::filesystem::directory_iterator());
}

/// Checks every event as it comes. The ids of batch number N begin at 1000 * N.
class Judge : public BatchListener {
public:
    struct Started {
        int taskCount = 0;
        std::atomic<bool> isStopped = false;
    };

    explicit Judge(int seed) : seed(seed), random(seed + 1) {}

    const int seed;
    std::array<Started, batchCount> batches;
    std::function<void(int taskCount)> checkRemains;
    std::mt19937 random;

    void OnProcess(std::int32_t percent) override {
        expect(percent > progress_ && percent <= 1'000'000, "progress rises");
        progress_ = percent;
        lastWasWhole_ = percent == 1'000'000;
        heard_.notify_all();
    }
    void OnProcessFile(std::int32_t, std::int32_t id) override { event(id); }
    void OnDestinationFileStart(std::int32_t id) override { event(id); }
    void OnDestinationFileComplete(std::int32_t id) override {
        event(id);
        expect(ended_.insert(id).second, "a task ends once");
        expect(succeeds(id % 1000), "only good scripts complete");
    }
    void OnError(std::int32_t, std::int32_t id) override {
        event(id);
        expect(ended_.insert(id).second, "a task ends once");
        expect(!succeeds(id % 1000), "only bad scripts fail");
    }
    void OnErrorWide(const std::string&, std::int16_t& cancel) override {
        if (random() % 40 != 0) return;
        batches[completed_].isStopped = true;
        cancel = 1;
    }
    void OnComplete() override {
        expect(lastWasWhole_, "the whole progress comes right before the end");
        const Started& batch = batches[completed_];
        const auto all = static_cast<std::size_t>(batch.taskCount);
        expect(batch.isStopped || ended_.size() == all, "each task of a batch that wasn't stopped has ended");
        checkRemains(batch.taskCount);
        progress_ = -1;
        lastWasWhole_ = false;
        ended_.clear();
        std::lock_guard lock(mutex_);
        ++completed_;
        heard_.notify_all();
    }

    int completed() const { return completed_; }

    /// Ends the program when nothing is heard for a minute: the engine hangs, and so would its end.
    void waitForEnd(int count) {
        std::unique_lock lock(mutex_);
        while (completed_ < count) {
            if (heard_.wait_for(lock, 60s) == std::cv_status::timeout) {
                std::cerr << "No event for 60 s; run again with --gtest_random_seed=" << seed << std::endl;
                std::abort();
            }
        }
    }

private:
    void event(std::int32_t id) {
        expect(id / 1000 == completed_, "events belong to the running batch");
        expect(!lastWasWhole_, "nothing comes between the whole progress and the end");
        heard_.notify_all();
    }
    void expect(bool holds, const char* what) { EXPECT_TRUE(holds) << what << ", batch " << completed_; }

    std::mutex mutex_;
    std::condition_variable heard_;
    std::atomic<int> completed_ = 0;
    std::int32_t progress_ = -1;
    bool lastWasWhole_ = false;
    std::set<std::int32_t> ended_;
};

class UnderLoad : public EngineTest {
protected:
    UnderLoad() {
        for (std::size_t script = 0; script < scripts.size(); ++script) {
            if (!scripts[script].text.empty()) write(std::to_string(script) + ".txt", scripts[script].text);
        }
        for (int task = 0; task < mostTasks; ++task) write(target(task), "old");
    }

    static std::string target(int task) { return "out/" + std::to_string(task) + (isCopy(task) ? ".txt" : ".docx"); }

    std::string tasks(int batch, int count) {
        TaskXml xml;
        for (int task = 0; task < count; ++task) {
            xml.add({1000 * batch + task, path(std::to_string(task % scripts.size()) + ".txt")},
                    {path(target(task)), -1});
        }
        return xml.take();
    }

    /// Runs inside OnComplete, while no other thread opens a file.
    void checkRemains(int taskCount) {
        for (int attempt = 0; countEntries("/proc/self/task") > threadCount_ && attempt < 1000; ++attempt) {
            std::this_thread::sleep_for(1ms);  // the system lists a thread for a moment after it was joined
        }
        EXPECT_LE(countEntries("/proc/self/task"), threadCount_);
        EXPECT_EQ(countEntries("/proc/self/fd"), fileCount_);
        EXPECT_TRUE(std::filesystem::is_empty(path("temporary")));
        EXPECT_EQ(countEntries(path("out").c_str()), static_cast<std::size_t>(mostTasks));
        for (int task = 0; task < taskCount; ++task) {
            const std::string content = read(target(task));
            if (content == "old") continue;
            const std::string_view text = scriptOf(task).text;
            EXPECT_TRUE(succeeds(task));
            EXPECT_TRUE(isCopy(task)
                            ? content == text
                            : mainPart(path(target(task))).find(text.substr(0, text.find('\n'))) != std::string::npos)
                << target(task);
        }
    }

    std::size_t threadCount_ = 0;
    std::size_t fileCount_ = 0;
};

TEST_F(UnderLoad, everyBatchEndsOnceAndCleanly) {
    const int givenSeed = GTEST_FLAG_GET(random_seed);
    const int seed = givenSeed != 0 ? givenSeed : 1 + std::random_device()() % 99'999;
    SCOPED_TRACE("--gtest_random_seed=" + std::to_string(seed));
    std::mt19937 random(seed);
    const auto below = [&](int limit) { return static_cast<int>(random() % limit); };

    convert("0.txt", "warm.docx");  // loads all libraries
    subscription_.end();
    Judge judge(seed);
    judge.checkRemains = [&](int taskCount) { checkRemains(taskCount); };
    subscription_ = engine_->Subscribe(judge);
    threadCount_ = countEntries("/proc/self/task");
    fileCount_ = countEntries("/proc/self/fd");

    for (int batch = 0; batch < batchCount; ++batch) {
        // Small batches are as important as large ones, and end sooner.
        const int count = 1 + (below(4) == 0 ? below(mostTasks) : below(12));
        const std::string xml = tasks(batch, count);
        engine_->SetAddParam("ThreadCount", 1 + below(12));
        judge.batches[batch].taskCount = count;
        // The one before is stopped by this start unless its work is over.
        if (batch > 0 && engine_->Status() != IKwOfficeUniversalConverter::idle) {
            judge.batches[batch - 1].isStopped = true;
        }
        ASSERT_EQ(engine_->Start(xml), S_OK);

        const int end = below(4);
        for (int step = below(8); step > 0 && judge.completed() <= batch; --step) {
            std::this_thread::sleep_for(std::chrono::microseconds(below(3000)));
            switch (below(4)) {
                case 0: engine_->Suspend(); break;
                case 1: engine_->Resume(); break;
                case 2: engine_->SetAddParam("ThreadCount", 1 + below(12)); break;
                default: engine_->GetEstimatedTime(); break;
            }
        }
        if (end == 0) continue;  // starts the next in the middle of this one
        if (end == 1) {
            judge.batches[batch].isStopped = true;
            engine_->Stop();
        }
        engine_->Resume();
        if (end == 2) {
            while (engine_->Status() != IKwOfficeUniversalConverter::idle) std::this_thread::yield();
        } else {
            judge.waitForEnd(batch + 1);
        }
    }
    engine_->Resume();
    judge.waitForEnd(batchCount);
    EXPECT_EQ(judge.completed(), batchCount);
}

}  // namespace
}  // namespace folioport::engine
