#include <algorithm>
#include <latch>
#include <thread>

#include "interfaces/IKwLastError.h"
#include "tests/components/dispatch/DispatchTest.h"
#include "tests/components/dispatch/ParseLog.h"

namespace folioport::dispatch {

namespace {

using Texts = std::vector<std::string>;

class Parsing : public DispatchTest {
protected:
    Parsing() { document_->SetTempDirectory(workFolders()); }

    void open(const std::string& name, std::string_view content) {
        ASSERT_EQ(document_->OpenFile(file(name, content), {}), S_OK);
    }
    /// Does something once, as soon as the event comes.
    void at(const std::string& wanted, std::function<void()> action) {
        events_.atEvent = [=, isDone = false](const std::string& event) mutable {
            if (event == wanted && !std::exchange(isDone, true)) action();
        };
    }
    static std::ptrdiff_t calls(const std::string& name) {
        const auto isMeant = [&](const std::string& call) { return call.find(name) != call.npos; };
        return std::ranges::count_if(log()->calls(), isMeant);
    }

    ParseLog events_;
    Ref<IKwOfficeFile> document_ = create<IKwOfficeFile>("CKwOfficeFile");
    Subscription subscription_ = document_->Subscribe(events_);
};

TEST_F(Parsing, FlowingTextIsLaidOutOnce) {
    EXPECT_EQ(document_->StartParse(), S_FALSE);
    open("a.txt", "progress 400000\nprogress 1000000\nthree\nfour\n");
    ASSERT_EQ(document_->StartParse(), S_OK);
    EXPECT_EQ(document_->StartParse(), S_OK);
    ASSERT_TRUE(events_.waitFor("complete"));
    const Texts events = events_.events();
    EXPECT_EQ(std::ranges::count(events, "page"), 4);
    EXPECT_EQ(Texts(events.begin(), events.begin() + 2), (Texts{"progress 200000", "progress 500000"}));
    EXPECT_EQ(Texts(events.end() - 2, events.end()), (Texts{"progress 1000000", "complete"}));
    EXPECT_EQ(document_->Status(), IKwOfficeFile::parsed);
    EXPECT_EQ(document_->StartParse(), S_OK);
    EXPECT_EQ(document_->StopParse(), S_OK);
    EXPECT_EQ(document_->GetPageCount(), 4);
    EXPECT_EQ(calls("LoadFromFile"), 1);
    EXPECT_EQ(calls("CKwOfficeViewer.Start"), 1);
}

TEST_F(Parsing, PagesThatAreThereAreOnlyTold) {
    open("a.pdf", "%PDF-1.4\none\ntwo\n");
    ASSERT_EQ(document_->Load(nullptr, {}), S_OK);
    ASSERT_EQ(document_->StartParse(), S_OK);
    ASSERT_TRUE(events_.waitFor("complete"));
    EXPECT_EQ(events_.events(), (Texts{"page", "progress 500000", "page", "progress 1000000", "complete"}));
}

TEST_F(Parsing, SaveWaitsForTheLayoutAndUsesItsPages) {
    open("a.txt", "one\ntwo\nthree\nfour\n");
    std::jthread saving;
    at("page", [&] {
        document_->SuspendParse();
        saving = std::jthread(
            [&] { EXPECT_EQ(document_->GetInternalInterface()->SaveToFile(path("a.pdf"), {}, {}), S_OK); });
        std::this_thread::sleep_for(std::chrono::milliseconds(20));
        document_->ResumeParse();
    });
    ASSERT_EQ(document_->StartParse(), S_OK);
    ASSERT_TRUE(events_.waitFor("complete"));
    saving.join();
    EXPECT_EQ(readFile(path("a.pdf")), "%PDF-1.4\none\ntwo\nthree\nfour\n");
    EXPECT_EQ(calls("CKwOfficeViewer.Start"), 1);
}

TEST_F(Parsing, StopDropsThePagesAndTheNextParseBeginsAnew) {
    open("a.txt", "one\ntwo\nthree\n");
    at("page", [&] { document_->StopParse(); });  // returns, though it is the parse's own thread
    ASSERT_EQ(document_->StartParse(), S_OK);
    ASSERT_TRUE(events_.waitFor("page"));
    document_->StopParse();
    EXPECT_EQ(events_.events(), Texts{"page"});
    EXPECT_EQ(document_->Status(), IKwOfficeFile::opened);
    EXPECT_TRUE(document_->IsParseFileComplete());
    EXPECT_EQ(document_->GetPageCount(), 0);

    events_.clear();
    ASSERT_EQ(document_->StartParse(), S_OK);
    ASSERT_TRUE(events_.waitFor("complete"));
    EXPECT_EQ(std::ranges::count(events_.events(), "page"), 3);
    EXPECT_EQ(calls("LoadFromFile"), 1);
}

TEST_F(Parsing, StopEndsEveryStep) {
    for (const char* content : {"hold\n", "one\nstuck\n"}) {
        open("a.txt", content);
        ASSERT_EQ(document_->StartParse(), S_OK);
        document_->StopParse();  // even before it has begun
        EXPECT_EQ(document_->Status(), IKwOfficeFile::opened);
        ASSERT_EQ(document_->StartParse(), S_OK);
        std::this_thread::sleep_for(std::chrono::milliseconds(30));
        document_->CloseFile();
        EXPECT_EQ(document_->Status(), IKwOfficeFile::closed);
    }
    for (const std::string& event : events_.events()) EXPECT_TRUE(event == "page" || event.starts_with("progress"));
    EXPECT_TRUE(std::filesystem::is_empty(workFolders()));
}

TEST_F(Parsing, FailureIsToldWithItsReason) {
    const std::pair<const char*, const char*> cases[] = {{"fail 80040304\n", "the script ends in a failure"},
                                                         {"one\nbroken page\n", "the page layout failed"}};
    for (const auto& [content, reason] : cases) {
        std::string told;
        events_.clear();
        at("error 80040304", [&] { told = document_.as<IKwLastError>()->LastError(); });
        open("a.txt", content);
        ASSERT_EQ(document_->StartParse(), S_OK);
        ASSERT_TRUE(events_.waitFor("error"));
        EXPECT_EQ(told, reason);
        EXPECT_EQ(document_->Status(), IKwOfficeFile::opened);
        EXPECT_EQ(document_->GetPageCount(), 0);
    }
}

TEST_F(Parsing, ListenerMayLetGoOfTheDocument) {
    for (const std::string last : {"progress 250000", "page", "complete", "error 80040304"}) {
        std::latch isStarted(1);
        events_.clear();
        at(last, [&] {
            isStarted.wait();
            document_->StartParse();  // after a failure it begins anew
            document_ = {};
        });
        document_ = create<IKwOfficeFile>("CKwOfficeFile");
        subscription_ = document_->Subscribe(events_);
        open("a.txt", last.starts_with("error") ? "fail 80040304\n" : "progress 500000\none\n");
        ASSERT_EQ(document_->StartParse(), S_OK);
        isStarted.count_down();
        ASSERT_TRUE(events_.waitFor(last));
        EXPECT_EQ(events_.events().back(), last);
    }
}

}  // namespace
}  // namespace folioport::dispatch
