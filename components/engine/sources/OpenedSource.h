#pragma once

#include <atomic>
#include <cstdint>
#include <memory>
#include <mutex>
#include <vector>

#include "components/engine/sources/OfficeSourceEntry.h"
#include "interfaces/IKwXMLOfficeSource.h"

namespace folioport::engine {

/// The documents of a page source, from its opening to its closing. All AddSource() come before start(), and all
/// questions after them.
class OpenedSource : public std::enable_shared_from_this<OpenedSource> {
public:
    using SourceListeners = Listeners<SourceListener>;
    using Entries = std::vector<std::unique_ptr<OfficeSourceEntry>>;

    explicit OpenedSource(std::shared_ptr<const SourceListeners> listeners) : listeners_(std::move(listeners)) {}

    /// Throws Failure when the document's parse has failed.
    void AddSource(const Ref<IKwOfficeFile>& document, std::int32_t id, std::int32_t startPage, std::int32_t endPage);
    /// Lets it tell of progress, pages and, unless a document is missing, the end. What is known by now isn't new.
    void start(bool isWhole);
    /// It tells nothing any more.
    void close() { isClosed_ = true; }

    std::int32_t GetState() const { return isComplete_ ? IKwOfficeFile::parsed : state_; }
    std::int32_t RecountPages() const;
    const Entries& entries() const { return entries_; }

    /// These are called on any thread, by an entry, which holds this object meanwhile: a listener may let go of all
    /// that the client has.
    void tellError(std::int32_t error) const;
    void noteParsed(OfficeSourceEntry& entry);
    void noteProgress(OfficeSourceEntry& entry, std::int32_t id, std::int32_t progress, std::int16_t& cancel);
    void tellNews(std::int32_t id, std::int16_t& cancel);
    void tellNews();

private:
    template <class Event>
    void tell(Event&& event) const {
        if (!isClosed_) listeners_->notify(event);
    }
    /// These two with mutex_ held.
    std::int32_t meanProgress() const;
    bool isParsed() const;

    const std::shared_ptr<const SourceListeners> listeners_;
    Entries entries_;
    std::int32_t state_ = IKwOfficeFile::closed;
    std::atomic<bool> isClosed_ = false;
    std::atomic<bool> isComplete_ = false;

    std::int32_t toldPages_ = 0;  // these two belong to the thread that tells
    std::int32_t toldProgress_ = 0;

    std::mutex mutex_;  // for everything below, and for what the entries have reached
    bool isStarted_ = false;
    bool isWhole_ = false;
    bool isTelling_ = false;
    bool hasNews_ = false;
};

}  // namespace folioport::engine
