/*
 * Runs whole batches through the engine and checks what its client hears: errors and cancelling,
 * suspending, stopping, progress, and releasing or restarting the engine from inside an event.
 * tasks() writes one script per document and returns the task XML, which goes to run() when the
 * test just needs the result, or straight to Start() when it has to step in while work is going
 * on. In that case the test first waits until the call log shows that a script has begun.
 */
#include <thread>

#include "platform/text/numbers.h"
#include "tests/components/engine/EngineTest.h"

namespace folioport::engine {
namespace {

using Events = std::vector<std::string>;
using namespace std::chrono_literals;
using namespace std::string_literals;

class Batch : public EngineTest {
protected:
    /// One task for each script, ids from 0.
    std::string tasks(const std::vector<std::string>& scripts) {
        TaskXml xml;
        for (std::int32_t id = 0; const std::string& script : scripts) {
            const std::string name = std::to_string(id);
            // An empty script leaves its source file out, which is how a test gets a task that
            // fails with 80040303.
            if (!script.empty()) write(name + ".txt", script);
            xml.add({id++, path(name + ".txt")}, {path(name + ".docx"), fileType::docx});
        }
        return xml.take();
    }
};

TEST_F(Batch, goesOnAfterAnErrorUnlessTheClientCancels) {
    const std::string xml = tasks({"a", "b", "", "d", "e"});
    run(xml);
    EXPECT_EQ(client_.events("complete"), (Events{"complete 0", "complete 1", "complete 3", "complete 4"}));
    EXPECT_EQ(client_.events("error"), Events{"error 2 80040303"});
    EXPECT_EQ(client_.descriptions(), Events{path("2.txt").string() + ": No such file or directory"});
    EXPECT_NE(mainPart(path("4.docx")).find(">e<"), std::string::npos);

    // One task at a time, so that exactly 0 and 1 have started when the error of 2 cancels the
    // rest; with several threads 3 might have begun already.
    engine_->SetThreadType(0);
    client_.answer = [] { return std::int16_t{1}; };
    run(xml);
    EXPECT_EQ(client_.events("error"), Events{"error 2 80040303"});
    EXPECT_EQ(client_.events("start"), (Events{"start 0", "start 1"}));
    EXPECT_EQ(engine_->Status(), IKwOfficeUniversalConverter::idle);
}

TEST_F(Batch, staysSuspendedWhenAnErrorIsAnswered) {
    engine_->SetThreadType(0);  // so that the first call is that of the first task
    ASSERT_EQ(engine_->Start(tasks({"wait 600\nfail 80040304", "b"})), S_OK);
    while (log_->calls().empty()) std::this_thread::sleep_for(1ms);  // the script is in its "wait"
    engine_->Suspend();
    EXPECT_EQ(engine_->GetEstimatedTime(), -1) << "nothing is done yet";
    // The running task still ends while the engine is suspended, and its error is told. The client
    // gets 80040354, not the 80040304 of the script.
    ASSERT_TRUE(client_.waitFor("error 0 80040354"));
    const double elapsed = engine_->GetElapsedTime();
    // One task took the elapsed time, so the one that is left is expected to take the same.
    EXPECT_DOUBLE_EQ(engine_->GetEstimatedTime(), elapsed) << "one of two tasks is done";
    std::this_thread::sleep_for(50ms);
    EXPECT_EQ(engine_->Status(), IKwOfficeUniversalConverter::suspended);
    // The clock must stand still while suspended, so 50 ms later the value is the same to the last
    // bit.
    EXPECT_EQ(engine_->GetElapsedTime(), elapsed);
    EXPECT_EQ(client_.events("end"), Events());
    engine_->Resume();
    EXPECT_TRUE(client_.waitFor("end"));
    EXPECT_LT(engine_->GetElapsedTime(), elapsed + 10);
}

TEST_F(Batch, stopEndsWaitingWork) {
    for (const bool suspended : {false, true}) {
        client_.clear();
        // Both records are waited on below, and the second round must not see what the first one
        // left.
        log_->clear();
        ASSERT_EQ(engine_->Start(tasks({"hold", "hold"})), S_OK);
        while (log_->calls().empty()) std::this_thread::sleep_for(1ms);
        if (suspended) engine_->Suspend();
        engine_->Stop();
        // Stop() has the engine idle when it returns, while "end" may still be on its way. Tasks
        // that were stopped give neither a completion nor an error.
        EXPECT_EQ(engine_->Status(), IKwOfficeUniversalConverter::idle);
        ASSERT_TRUE(client_.waitFor("end"));
        EXPECT_EQ(client_.events("complete"), Events());
        EXPECT_EQ(client_.events("error"), Events());
    }
}

TEST_F(Batch, progressOfManySmallTasksRisesToTheEnd) {
    write("a.txt", "a");
    TaskXml xml;
    for (std::int32_t id = 0; id < 3000; ++id)
        xml.add({id, path("a.txt")}, {path(std::to_string(id % 50) + ".txt"), 69});
    run(xml.take());
    EXPECT_EQ(client_.events("complete").size(), 3000u);
    std::int32_t last = -1;
    for (const std::string& event : client_.events()) {
        if (!event.starts_with("progress ")) continue;
        const std::int32_t progress = leadingNumber(event.substr(9));
        // Strictly greater: a value that hasn't changed may not be told again, however many tasks
        // end in between. Starting from -1 lets the first one be 0.
        EXPECT_GT(progress, last);
        last = progress;
    }
    EXPECT_EQ(last, 1'000'000);
}

TEST_F(Batch, withoutDocumentsCompletesAtOnce) {
    run("<Folioport/>");
    // Even an empty batch reports full progress and its end, so a client needs no special case for
    // it.
    EXPECT_EQ(client_.events(), (Events{"progress 1000000", "end"}));
    EXPECT_EQ(engine_->Status(), IKwOfficeUniversalConverter::idle);
}

TEST_F(Batch, engineMayBeReleasedInsideAnyEvent) {
    for (const bool atEnd : {true, false}) {
        client_.clear();
        auto engine = create<IKwOfficeUniversalConverter>("CKwOfficeUniversalConverter");
        const Subscription subscription = engine->Subscribe(client_);
        // Drops the test's reference while the engine is in the middle of calling the client, with
        // other tasks perhaps still at work.
        const auto release = [&] { engine = nullptr; };
        client_.atEnd = [&] {
            if (atEnd) release();
        };
        client_.answer = [&] {
            if (!atEnd) release();
            return std::int16_t{0};
        };
        // The missing source of task 0 brings the error for the second round, and "wait 20" keeps
        // a worker busy meanwhile.
        ASSERT_EQ(engine->Start(tasks({"", "b", "wait 20"})), S_OK);
        EXPECT_TRUE(client_.waitFor(atEnd ? "end" : "error 0 80040303"));
    }
    // A refused batch is told on the caller's own thread.
    struct Releaser : BatchListener {
        Ref<IKwOfficeUniversalConverter> engine = create<IKwOfficeUniversalConverter>("CKwOfficeUniversalConverter");
        void OnError(std::int32_t, std::int32_t) override { engine = nullptr; }
    } releaser;
    const Subscription subscription = releaser.engine->Subscribe(releaser);
    // The listener drops its reference during this call, yet Start() must still come back with its
    // code.
    EXPECT_EQ(releaser.engine->Start("no XML"), errorTaskXml);
    EXPECT_FALSE(releaser.engine);
}

TEST_F(Batch, nextMayStartInsideTheEnd) {
    const std::string xml = tasks({"a"});
    int count = 0;
    client_.atEnd = [&] {
        // Starts another batch in the first and second end but not in the third, which makes three
        // batches. The engine must therefore accept a new one before OnComplete() has returned.
        if (++count < 3) engine_->Start(xml);
    };
    ASSERT_EQ(engine_->Start(xml), S_OK);
    EXPECT_TRUE(client_.waitFor("end", 3));
    EXPECT_EQ(client_.events("complete").size(), 3u);
}

TEST_F(Batch, releaseWaitsForTheWorkers) {
    ASSERT_EQ(engine_->Start(tasks({"hold", "b"})), S_OK);
    while (log_->calls().empty()) std::this_thread::sleep_for(1ms);
    engine_ = nullptr;
    // Checked without waiting: the release may return only when the workers have ended and cleared
    // their files, even the one in "hold".
    EXPECT_TRUE(std::filesystem::is_empty(path("temporary")));
    EXPECT_EQ(client_.events("end"), Events());
}

TEST_F(Batch, refusesIncompleteTasks) {
    const std::string good =
        R"(<Document><Source filename="a"/><Destinations><Destination filename="b"/></Destinations></Document>)";
    // In order: no XML, a wrong root, a sound document followed by an empty one, no destinations,
    // a negative id, and a destination without a file name.
    for (
        const std::string& xml : {
            std::string("no XML"),
            std::string("<Batch/>"),
            "<Folioport>" + good + "<Document/></Folioport>",
            R"(<Folioport><Document><Source filename="a"/></Document></Folioport>)"s,
            R"(<Folioport><Document><Source filename="a" id="-1"/><Destinations><Destination filename="b"/></Destinations></Document></Folioport>)"s,
            R"(<Folioport><Document><Source filename="a"/><Destinations><Destination/></Destinations></Document></Folioport>)"s,
        }) {
        client_.clear();
        EXPECT_EQ(engine_->Start(xml), errorTaskXml) << xml;
        // One event and no other: the id -1 stands for the batch as a whole, no "end" follows, and
        // the sound document in the third case isn't started either.
        EXPECT_EQ(client_.events(), Events{"error -1 80040351"});
        EXPECT_EQ(engine_->Status(), IKwOfficeUniversalConverter::idle);
    }
}

}  // namespace
}  // namespace folioport::engine
