#include "tests/corpus/Previews.h"

#include <gtest/gtest.h>

#include "interfaces/IKwLastError.h"

namespace folioport {

struct Previews::Preview : ParseListener {
    Preview(Previews& owner, std::int32_t id, std::filesystem::path file)
        : owner(owner), id(id), file(std::move(file)) {}

    void OnError(std::int32_t error) override {
        requireReason(error);
        end();
    }
    void OnCompleteParseFile() override {
        const std::int32_t count = document->GetPageCount();
        EXPECT_GT(count, 0) << file;
        for (const std::int32_t page : {0, count - 1}) {
            Ref<IKwUncompressedVideoFrame> frame;
            requireReason(document->ReadPage(page, frame));
        }
        end();
    }
    void requireReason(HRESULT result) const {
        EXPECT_TRUE(result == S_OK || !document.as<IKwLastError>()->LastError().empty()) << file;
    }
    void end() const {
        std::lock_guard lock(owner.mutex_);
        owner.toClose_.push_back(id);
        owner.shown_.notify_one();
    }

    Previews& owner;
    const std::int32_t id;
    const std::filesystem::path file;
    const Ref<IKwOfficeFile> document = create<IKwOfficeFile>("CKwOfficeFile");
    const Subscription subscription = document->Subscribe(*this);
};

Previews::Previews(std::filesystem::path temporaryFolder) : temporaryFolder_(std::move(temporaryFolder)) {
    cache_->SetMaxFilesCount(10'000);
    cache_->SetMaxFilesStarted(0);
}

Previews::~Previews() = default;

void Previews::open(std::int32_t id, const std::filesystem::path& file) {
    auto preview = std::make_unique<Preview>(*this, id, file);
    preview->document->SetTempDirectory(temporaryFolder_);
    preview->document->SetWidth(200);
    preview->document->SetHeight(400);
    if (preview->document->OpenFile(file, {}) != S_OK) return;
    cache_->AddFile(id, preview->document);
    previews_[id] = std::move(preview);
}

void Previews::show(std::int32_t id) {
    const auto document = cache_->GetFile(id);
    EXPECT_TRUE(!document || document->StartParse() == S_OK);
}

void Previews::closeAll() {
    while (!previews_.empty()) {
        std::unique_lock lock(mutex_);
        shown_.wait(lock, [&] { return !toClose_.empty(); });
        const std::int32_t id = toClose_.back();
        toClose_.pop_back();
        lock.unlock();
        cache_->RemoveFile(id);
        previews_.erase(id);
    }
}

}  // namespace folioport
