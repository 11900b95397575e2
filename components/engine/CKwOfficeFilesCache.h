#pragma once

#include <map>
#include <mutex>

#include "interfaces/IKwOfficeFilesCache.h"

namespace folioport {

/// The client's documents by number. It starts and releases them only without its lock, since their parses report to
/// it.
class CKwOfficeFilesCache : public IKwOfficeFilesCache, private ParseListener {
public:
    ~CKwOfficeFilesCache() override { RemoveAll(); }

    std::int32_t MaxFilesCount() const override;
    HRESULT SetMaxFilesCount(std::int32_t count) override;
    std::int32_t MaxFilesStarted() const override;
    HRESULT SetMaxFilesStarted(std::int32_t count) override;
    HRESULT AddFile(std::int32_t id, const Ref<IKwOfficeFile>& file) override;
    Ref<IKwOfficeFile> GetFile(std::int32_t id) override;
    Ref<IKwOfficeFile> GetFileByIndex(std::int32_t index) override;
    HRESULT RemoveFile(std::int32_t id) override;
    HRESULT RemoveAll() override;
    std::int32_t GetCount() const override;

private:
    struct Entry {
        Ref<IKwOfficeFile> file;
        Subscription subscription;
        bool wasStarted = false;
    };
    using Entries = std::map<std::int32_t, Entry>;

    void OnError(std::int32_t) override { ScheduleParsing(); }
    void OnCompleteParseFile() override { ScheduleParsing(); }

    /// Starts waiting documents while fewer than allowed are parsed.
    void ScheduleParsing();
    /// These two with mutex_ held.
    Ref<IKwOfficeFile> nextToParse();
    /// Takes out the surplus, but never the entry `kept`.
    Entries EvictExcess(Entries::iterator kept);

    mutable std::mutex mutex_;  // for everything below
    std::int32_t maxFilesCount_ = 100;
    std::int32_t maxFilesStarted_ = 5;
    bool isScheduling_ = false;
    Entries entries_;
};

}  // namespace folioport
