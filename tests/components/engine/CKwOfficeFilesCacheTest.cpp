/*
 * Checks how the cache parses its documents: how many at a time, which is next, which one leaves
 * when it is full, and what happens when the cache goes while parses run. The documents are small
 * scripts, where "wait" takes time, "hold" doesn't end by itself and "fail" gives an error. Each
 * is opened through open(), which subscribes a shared counter to it, before the cache gets it.
 * Tests then wait for that counter or for the call log, because parsing goes on in other threads.
 */
#include "interfaces/IKwOfficeFilesCache.h"
#include "tests/components/engine/EngineTest.h"

namespace folioport::engine {
namespace {

/// Counts how documents end, and how many are parsed at once.
class Ends : public ParseListener {
public:
    std::int32_t complete = 0, failed = 0;

    void OnError(std::int32_t) override { add(failed); }
    void OnCompleteParseFile() override { add(complete); }

    // Failures count as ends too, so a test that expects seven documents doesn't wait out the
    // minute when one breaks.
    bool waitFor(std::int32_t count) {
        std::unique_lock lock(mutex_);
        return added_.wait_for(lock, std::chrono::minutes(1), [&] { return complete + failed >= count; });
    }

private:
    // Takes whichever counter the event belongs to, so both change under the same lock that
    // waitFor() holds while it looks.
    void add(std::int32_t& count) {
        std::lock_guard lock(mutex_);
        ++count;
        added_.notify_all();
    }

    std::mutex mutex_;
    std::condition_variable added_;
};

class Cache : public EngineTest {
protected:
    Ref<IKwOfficeFile> open(const std::string& name, std::string_view content) {
        auto document = create<IKwOfficeFile>("CKwOfficeFile");
        document->SetTempDirectory(path("temporary"));
        EXPECT_EQ(document->OpenFile(write(name, content), {}), S_OK);
        subscriptions_.push_back(document->Subscribe(ends_));
        return document;
    }
    std::int32_t parsing() const {
        std::int32_t count = 0;
        // GetFileByIndex() gives null past the last document, which ends the loop.
        for (std::int32_t index = 0; const auto document = cache_->GetFileByIndex(index); ++index) {
            count += document->Status() == IKwOfficeFile::parsing;
        }
        return count;
    }

    Ends ends_;
    std::vector<Subscription> subscriptions_;
    // Declared last and so destroyed first: the cache is gone before the subscriptions and the
    // counter that its documents report to.
    Ref<IKwOfficeFilesCache> cache_ = create<IKwOfficeFilesCache>("CKwOfficeFilesCache");
};

TEST_F(Cache, parsesAFewAtATimeAndGoesOnAfterAFailure) {
    for (std::int32_t id = 0; id < 7; ++id) {
        const char* const content = id == 1 ? "wait 5\nfail 80040304\n" : "wait 5\none\n";
        cache_->AddFile(id, open(std::to_string(id) + ".txt", content));
        // Five is the cache's default limit; documents beyond it have to wait for a place.
        EXPECT_LE(parsing(), 5);
    }
    ASSERT_TRUE(ends_.waitFor(7));
    EXPECT_EQ(ends_.complete, 6);
    EXPECT_EQ(ends_.failed, 1);

    // The broken one isn't tried again, and one that is parsed already takes no place.
    cache_->AddFile(8, cache_->GetFile(0));
    EXPECT_EQ(parsing(), 0);
    EXPECT_EQ(cache_->GetFile(1)->Status(), IKwOfficeFile::opened);
}

TEST_F(Cache, startsNextWhenADocumentLeaves) {
    // With no places at all the four documents only queue up, and raising the limit must start two
    // of them without another call.
    EXPECT_EQ(cache_->SetMaxFilesStarted(0), S_OK);
    for (std::int32_t id = 0; id < 4; ++id) cache_->AddFile(id, open(std::to_string(id) + ".txt", "hold\n"));
    EXPECT_EQ(parsing(), 0);
    cache_->SetMaxFilesStarted(2);
    EXPECT_EQ(parsing(), 2);
    cache_->RemoveFile(0);
    // Document 2 has taken the place of document 0, while 3 is merely opened and still waits.
    EXPECT_EQ(parsing(), 2);
    EXPECT_EQ(cache_->GetFile(3)->Status(), IKwOfficeFile::opened);
    cache_ = {};
    // Parses that were cut off by the release count neither as complete nor as failed.
    EXPECT_EQ(ends_.complete + ends_.failed, 0);
    EXPECT_TRUE(std::filesystem::is_empty(path("temporary")));
}

TEST_F(Cache, mayGoWhileParsesEnd) {
    // The last goes first. Then the first ends, while the cache waits for the one between them.
    for (std::int32_t id = 0; const char* content : {"wait 200\none\n", "wait 600\none\n", "wait 100\none\n"}) {
        cache_->AddFile(id, open(std::to_string(id) + ".txt", content));
        ++id;
    }
    while (log_->calls().size() < 3) std::this_thread::sleep_for(std::chrono::milliseconds(1));
    cache_ = {};
    EXPECT_TRUE(std::filesystem::is_empty(path("temporary")));
}

TEST_F(Cache, keepsItsBounds) {
    EXPECT_EQ(cache_->MaxFilesCount(), 100);
    EXPECT_EQ(cache_->MaxFilesStarted(), 5);
    EXPECT_EQ(cache_->SetMaxFilesCount(-1), S_FALSE);
    EXPECT_EQ(cache_->SetMaxFilesStarted(-1), S_FALSE);
    EXPECT_EQ(cache_->AddFile(1, {}), S_FALSE);
    cache_->SetMaxFilesCount(2);
    const auto document = create<IKwOfficeFile>("CKwOfficeFile");
    // With room for two, 7 and 5 fill the cache and the second 5 doesn't push out 7. Then 3 comes:
    // the lowest of the older ids leaves, which is 5, and the newcomer stays. When the limit falls
    // to one, 3 leaves and 7 remains.
    for (const std::int32_t id : {7, 5, 5, 3}) cache_->AddFile(id, document);
    EXPECT_EQ(cache_->GetCount(), 2);
    EXPECT_TRUE(cache_->GetFile(3));  // though the lowest
    EXPECT_FALSE(cache_->GetFile(5));
    EXPECT_FALSE(cache_->GetFileByIndex(2));
    EXPECT_FALSE(cache_->GetFileByIndex(-1));
    cache_->SetMaxFilesCount(1);
    EXPECT_TRUE(cache_->GetFile(7));
    cache_->RemoveAll();
    EXPECT_EQ(cache_->GetCount(), 0);
}

}  // namespace
}  // namespace folioport::engine
