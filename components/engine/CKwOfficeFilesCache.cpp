#include "components/engine/CKwOfficeFilesCache.h"

#include <algorithm>

namespace folioport {

std::int32_t CKwOfficeFilesCache::MaxFilesCount() const {
    std::lock_guard lock(mutex_);
    return maxFilesCount_;
}

HRESULT CKwOfficeFilesCache::SetMaxFilesCount(std::int32_t count) {
    if (count < 0) return S_FALSE;
    Entries evicted;  // released after the lock, as in the other methods
    std::lock_guard lock(mutex_);
    maxFilesCount_ = count;
    evicted = EvictExcess(entries_.end());
    return S_OK;
}

std::int32_t CKwOfficeFilesCache::MaxFilesStarted() const {
    std::lock_guard lock(mutex_);
    return maxFilesStarted_;
}

HRESULT CKwOfficeFilesCache::SetMaxFilesStarted(std::int32_t count) {
    if (count < 0) return S_FALSE;
    {
        std::lock_guard lock(mutex_);
        maxFilesStarted_ = count;
    }
    ScheduleParsing();
    return S_OK;
}

HRESULT CKwOfficeFilesCache::AddFile(std::int32_t id, const Ref<IKwOfficeFile>& file) {
    if (!file) return S_FALSE;
    Entry entry{file, file->Subscribe(*this)};
    {
        Entries evicted;
        std::lock_guard lock(mutex_);
        const auto added = entries_.try_emplace(id).first;
        std::swap(added->second, entry);
        evicted = EvictExcess(added);
    }
    ScheduleParsing();
    return S_OK;
}

Ref<IKwOfficeFile> CKwOfficeFilesCache::GetFile(std::int32_t id) {
    std::lock_guard lock(mutex_);
    const auto entry = entries_.find(id);
    return entry != entries_.end() ? entry->second.file : nullptr;
}

Ref<IKwOfficeFile> CKwOfficeFilesCache::GetFileByIndex(std::int32_t index) {
    std::lock_guard lock(mutex_);
    return index >= 0 && index < std::ssize(entries_) ? std::next(entries_.begin(), index)->second.file : nullptr;
}

HRESULT CKwOfficeFilesCache::RemoveFile(std::int32_t id) {
    {
        Entries::node_type removed;
        std::lock_guard lock(mutex_);
        removed = entries_.extract(id);
    }
    ScheduleParsing();
    return S_OK;
}

HRESULT CKwOfficeFilesCache::RemoveAll() {
    Entries removed;
    std::lock_guard lock(mutex_);
    removed.swap(entries_);
    return S_OK;
}

std::int32_t CKwOfficeFilesCache::GetCount() const {
    std::lock_guard lock(mutex_);
    return static_cast<std::int32_t>(entries_.size());
}

CKwOfficeFilesCache::Entries CKwOfficeFilesCache::EvictExcess(Entries::iterator kept) {
    Entries evicted;
    for (auto lowest = entries_.begin(); lowest != entries_.end() && std::ssize(entries_) > maxFilesCount_;) {
        const auto next = std::next(lowest);
        if (lowest != kept) evicted.insert(entries_.extract(lowest));
        lowest = next;
    }
    return evicted;
}

void CKwOfficeFilesCache::ScheduleParsing() {
    std::unique_lock lock(mutex_);
    if (isScheduling_) return;  // the thread that does it looks again after each start
    isScheduling_ = true;
    while (auto file = nextToParse()) {
        lock.unlock();
        file->StartParse();
        file = {};
        lock.lock();
    }
    isScheduling_ = false;
}

Ref<IKwOfficeFile> CKwOfficeFilesCache::nextToParse() {
    const auto isParsed = [](const auto& entry) { return entry.second.file->Status() == IKwOfficeFile::parsing; };
    if (std::ranges::count_if(entries_, isParsed) >= maxFilesStarted_) return {};
    const auto next = std::ranges::find_if(entries_, [](const auto& entry) {
        return !entry.second.wasStarted && entry.second.file->Status() == IKwOfficeFile::opened;
    });
    if (next == entries_.end()) return {};
    next->second.wasStarted = true;
    return next->second.file;
}

}  // namespace folioport
