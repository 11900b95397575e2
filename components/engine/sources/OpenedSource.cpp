#include "components/engine/sources/OpenedSource.h"

#include <algorithm>
#include <utility>

#include "components/common/requireSuccess.h"
#include "interfaces/ProgressListener.h"

namespace folioport::engine {

void OpenedSource::AddSource(const Ref<IKwOfficeFile>& document, std::int32_t id, std::int32_t startPage,
                             std::int32_t endPage) {
    // It listens first, so that no end of a parse is missed.
    auto entry = std::make_unique<OfficeSourceEntry>(*this, document, id, startPage, endPage);
    const std::int32_t status = document->Status();
    state_ = std::min<std::int32_t>(status, IKwOfficeFile::parsing);
    AddParam error;
    document->GetAddParam("LastError", error);
    if (const auto* const code = std::get_if<std::int32_t>(&error); code && *code < 0) {
        common::requireSuccess(*code, *document, "the document can't be read");
    }
    if (status == IKwOfficeFile::parsed) {
        std::lock_guard lock(mutex_);
        entry->isParsed = true;
        entry->progress = wholeProgress;
    }
    entries_.push_back(std::move(entry));
}

void OpenedSource::start(bool isWhole) {
    toldPages_ = RecountPages();
    {
        std::lock_guard lock(mutex_);
        toldProgress_ = meanProgress();
        isStarted_ = true;
        isWhole_ = isWhole;
    }
    tellNews();
}

std::int32_t OpenedSource::RecountPages() const {
    std::int32_t most = 0;
    for (const auto& entry : entries_) most = std::max(most, entry->pagesCount());
    return most;
}

void OpenedSource::tellError(std::int32_t error) const {
    tell([&](SourceListener& listener) { listener.OnError(error); });
}

void OpenedSource::noteParsed(OfficeSourceEntry& entry) {
    {
        std::lock_guard lock(mutex_);
        entry.isParsed = true;
        entry.progress = wholeProgress;
    }
    tellNews();
}

void OpenedSource::noteProgress(OfficeSourceEntry& entry, std::int32_t id, std::int32_t progress,
                                std::int16_t& cancel) {
    {
        std::lock_guard lock(mutex_);
        entry.progress = std::max(entry.progress, progress);
    }
    tellNews(id, cancel);
}

void OpenedSource::tellNews() {
    std::int16_t ignored = 0;
    tellNews(0, ignored);
}

void OpenedSource::tellNews(std::int32_t id, std::int16_t& cancel) {
    std::unique_lock lock(mutex_);
    hasNews_ = true;
    // One thread tells at a time, so that the events keep their order; it looks again after each round.
    if (!isStarted_ || isTelling_) return;
    isTelling_ = true;
    while (std::exchange(hasNews_, false)) {
        const std::int32_t progress = meanProgress();
        const bool isEnd = isParsed() && !isComplete_;
        lock.unlock();
        if (const std::int32_t count = RecountPages(); count > std::exchange(toldPages_, count)) {
            tell([](SourceListener& listener) { listener.OnCompletePage(); });
        }
        if (progress > toldProgress_) {
            toldProgress_ = progress;
            tell([&](SourceListener& listener) { listener.OnProgress(id, progress, cancel); });
        }
        if (isEnd) {
            isComplete_ = true;
            tell([](SourceListener& listener) { listener.OnUpdateWM(); });
            tell([](SourceListener& listener) { listener.OnComplete(); });
        }
        lock.lock();
    }
    isTelling_ = false;
}

std::int32_t OpenedSource::meanProgress() const {
    if (entries_.empty()) return 0;
    std::int64_t sum = 0;
    for (const auto& entry : entries_) sum += entry->progress;
    return static_cast<std::int32_t>(sum / std::ssize(entries_));
}

bool OpenedSource::isParsed() const {
    return isWhole_ && !entries_.empty() && std::ranges::all_of(entries_, &OfficeSourceEntry::isParsed);
}

}  // namespace folioport::engine
