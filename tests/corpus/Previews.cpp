/*
 * Opens documents on several threads, puts them into a cache that a converter can share, and has
 * each one parsed and partly drawn. show() starts a parse, whose listener reads two pages and then
 * queues the document's id; closeAll() takes ids from that queue and releases the documents. One
 * mutex guards the shared iterator while opening and the queue later.
 */
#include "tests/corpus/Previews.h"

#include <thread>

#include <gtest/gtest.h>

#include "interfaces/IKwLastError.h"

namespace folioport {

// Listens to its own document by reference to itself, so it must not move; the map therefore holds
// it by pointer.
struct Previews::Preview : ParseListener {
    Preview(Previews& owner, std::int32_t id, std::filesystem::path file)
        : owner(owner), id(id), file(std::move(file)) {}

    bool open(const std::filesystem::path& temporaryFolder) const {
        document->SetTempDirectory(temporaryFolder);
        document->SetWidth(200);
        document->SetHeight(400);
        return document->OpenFile(file, {}) == S_OK;
    }

    // A failed parse has to reach end() as well, or closeAll() would wait for this document
    // forever.
    void OnError(std::int32_t error) override {
        requireReason(error);
        end();
    }
    void OnCompleteParseFile() override {
        const std::int32_t count = document->GetPageCount();
        EXPECT_GT(count, 0) << file;
        // A document of one page has that page read twice.
        for (const std::int32_t page : {0, count - 1}) {
            Ref<IKwUncompressedVideoFrame> frame;
            requireReason(document->ReadPage(page, frame));
        }
        end();
    }
    // A page may fail to draw, but then the document has to give a reason.
    void requireReason(HRESULT result) const {
        EXPECT_TRUE(result == S_OK || !document.as<IKwLastError>()->LastError().empty()) << file;
    }
    void end() const {
        std::lock_guard lock(owner.mutex_);
        owner.toClose_.push_back(id);
        // Notifies under the lock: once that is released, closeAll() may destroy this object and
        // its reference to the owner.
        owner.shown_.notify_one();
    }

    Previews& owner;
    const std::int32_t id;
    const std::filesystem::path file;
    const Ref<IKwOfficeFile> document = create<IKwOfficeFile>("CKwOfficeFile");
    // Declared after the document, so that it is made later and ends before the document is
    // released.
    const Subscription subscription = document->Subscribe(*this);
};

Previews::Previews(std::filesystem::path temporaryFolder) : temporaryFolder_(std::move(temporaryFolder)) {
    cache_->SetMaxFilesCount(10'000);
    cache_->SetMaxFilesStarted(0);
}

// Defined here because the map's pointers can be destroyed only where Preview is complete.
Previews::~Previews() = default;

void Previews::add(std::int32_t id, const std::filesystem::path& file) {
    previews_[id] = std::make_unique<Preview>(*this, id, file);
}

void Previews::openAll() {
    std::vector<std::jthread> threads;
    auto next = previews_.begin();
    for (unsigned number = 0; number < std::thread::hardware_concurrency(); ++number) {
        threads.emplace_back([&] {
            // The lock is held while the iterator is tested and advanced, and given up while a
            // document opens. The loop's last part takes it again for the next test.
            for (std::unique_lock lock(mutex_); next != previews_.end(); lock.lock()) {
                const auto& [id, preview] = *next++;
                lock.unlock();
                if (preview->open(temporaryFolder_)) cache_->AddFile(id, preview->document);
            }
        });
    }
    // Joins the threads, which must be done with the map before entries are erased from it.
    threads.clear();
    // What didn't reach the cache can't be shown, and closeAll() would wait for it in vain.
    std::erase_if(previews_, [&](const auto& preview) { return !cache_->GetFile(preview.first); });
}

void Previews::show(std::int32_t id) {
    const auto document = cache_->GetFile(id);
    EXPECT_TRUE(!document || document->StartParse() == S_OK);
}

// Returns only after show() has been called for each remaining document and its parse has ended.
void Previews::closeAll() {
    while (!previews_.empty()) {
        std::unique_lock lock(mutex_);
        shown_.wait(lock, [&] { return !toClose_.empty(); });
        const std::int32_t id = toClose_.back();
        toClose_.pop_back();
        // Released before the document is closed, so that other parses can queue their ids
        // meanwhile.
        lock.unlock();
        cache_->RemoveFile(id);
        previews_.erase(id);
    }
}

}  // namespace folioport
