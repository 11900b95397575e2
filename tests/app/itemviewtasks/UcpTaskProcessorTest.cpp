/*
 * Checks the order in which a task processor reports its events, once in each of two modes. The
 * processor gets a function that queues callbacks in EventLoop, and the test's thread runs them
 * one at a time. The handlers write one string: '(' for a start, a task's letter when it
 * completes, '!' behind it if it isn't done, ')' for a finish. A test adds tasks, calls Start and
 * runs the loop until that string is long enough to compare.
 */
#include <condition_variable>
#include <latch>
#include <queue>
#include <string>

#include <gtest/gtest.h>

#include "app/itemview/tasks/UcpTaskProcessor.h"

namespace folioport::itemview {
namespace {

/// Stands for the event loop of the GUI thread.
class EventLoop {
public:
    UcpTaskProcessor::Post post() {
        return [this](std::function<void()> function) {
            const std::lock_guard lock(mutex_);
            functions_.push(std::move(function));
            arrived_.notify_one();
        };
    }

    void runUntil(const std::function<bool()>& isEnough) {
        while (!isEnough()) runOne();
    }

    void runWaiting() {
        while (!functions_.empty()) runOne();
    }

private:
    void runOne() {
        std::unique_lock lock(mutex_);
        arrived_.wait(lock, [this] { return !functions_.empty(); });
        const auto function = std::move(functions_.front());
        functions_.pop();
        // The function may post again, which takes this same mutex; holding it during the call
        // would block forever.
        lock.unlock();
        function();
    }

    std::mutex mutex_;
    std::condition_variable arrived_;
    std::queue<std::function<void()>> functions_;
};

using Work = std::function<bool(const std::stop_token&)>;

class Task : public UcpTask {
public:
    Task(char name, Work work) : name(name), work_(std::move(work)) {}

    const char name;

protected:
    bool Process(const std::stop_token& stop) override { return work_(stop); }

private:
    const Work work_;
};

class TaskProcessor : public testing::TestWithParam<UcpTaskMode> {
protected:
    TaskProcessor() {
        processor->OnStart = [this](auto*) { log += '('; };
        processor->OnFinish = [this](auto*) { log += ')'; };
        processor->OnTaskComplete = [this](auto*, const std::shared_ptr<UcpTask>& task) {
            log += static_cast<const Task&>(*task).name;
            if (!task->Done()) log += '!';
        };
    }

    void add(
        char name, Work work = [](auto&) { return true; }) {
        processor->Pending().Add(std::make_shared<Task>(name, std::move(work)));
    }

    void expectLog(const std::string& expected) {
        // Waits for the length only, so a wrong text of that length fails at once, while a log
        // that stays shorter keeps the test waiting.
        loop.runUntil([&] { return log.size() >= expected.size(); });
        EXPECT_EQ(log, expected);
    }

    // Declared before the processor and so destroyed after it, because the posting function holds
    // a pointer to the loop.
    EventLoop loop;
    std::unique_ptr<UcpTaskProcessor> processor = std::make_unique<UcpTaskProcessor>(loop.post(), GetParam());
    std::string log;
};

INSTANTIATE_TEST_SUITE_P(, TaskProcessor, testing::Values(UcpTaskMode::caller, UcpTaskMode::worker));

TEST_P(TaskProcessor, RunsTasksInOrderAndThoseThatTheyAdd) {
    // While it runs, 'a' queues 'c' behind 'b' and asks for another mode; the mode must still be
    // the parameter at the end.
    add('a', [this](auto&) {
        add('c');
        processor->SetMode(UcpTaskMode::callerAtOnce);
        return true;
    });
    add('b', [](auto&) { return false; });
    EXPECT_EQ(log, "");
    processor->Start();
    expectLog("(ab!c)");
    EXPECT_EQ(processor->Mode(), GetParam());
}

TEST_P(TaskProcessor, GoesOnAfterATaskThatThrows) {
    add('a');
    add('b', [](auto&) -> bool { throw std::runtime_error("b"); });
    add('c');
    processor->Start();
    // The exception marks 'b' as not done and ends the run; 'c' stays pending until the next
    // Start.
    expectLog("(ab!)");
    processor->Start();
    expectLog("(ab!)(c)");
}

TEST_P(TaskProcessor, StopsFromAnEventAndKeepsTheRest) {
    const bool isWorker = GetParam() == UcpTaskMode::worker;
    // Counts from 1 for the worker and from 0 for the caller, where no second task runs and wait()
    // returns at once.
    std::latch hasSecondBegun(isWorker);
    processor->OnTaskComplete = [&, tell = processor->OnTaskComplete](auto*, const std::shared_ptr<UcpTask>& task) {
        tell(processor.get(), task);
        if (log != "(a") return;
        hasSecondBegun.wait();
        processor->Stop();
        EXPECT_EQ(processor->Busy(), !isWorker);
    };
    add('a');
    if (isWorker) {
        // Runs until it is asked to stop, so it is surely under way when the handler calls Stop.
        // It still completes, and only 'c' is left.
        add('b', [&](const std::stop_token& stop) {
            hasSecondBegun.count_down();
            while (!stop.stop_requested()) std::this_thread::yield();
            return true;
        });
    }
    add('c');
    processor->Start();
    expectLog(isWorker ? "(ab)" : "(a)");
    processor->Start();
    expectLog(isWorker ? "(ab)(c)" : "(a)(c)");
}

TEST_P(TaskProcessor, EndsInsideItsOwnEvent) {
    processor->OnTaskComplete = [this](auto*, const std::shared_ptr<UcpTask>&) {
        // Written first, since reset() destroys the processor in the middle of its own event.
        log += 'x';
        processor.reset();
    };
    for (const char name : {'a', 'b', 'c'}) add(name);
    processor->Start();
    expectLog("(x");
    loop.runWaiting();
    EXPECT_EQ(log, "(x");
}

}  // namespace
}  // namespace folioport::itemview
