/*
 * Keeps entries in a list ordered by last use, with a map of iterators into it for lookup; one
 * lock guards both and the size.
 */
#include "components/pdfreader/file/DecodedCache.h"

namespace folioport::pdfreader {

void DecodedCache::clear() {
    const std::lock_guard lock(mutex_);
    places_.clear();
    entries_.clear();
    size_ = 0;
}

std::shared_ptr<const void> DecodedCache::find(const Key& key) {
    const std::lock_guard lock(mutex_);
    const auto found = places_.find(key);
    if (found == places_.end()) return nullptr;
    // Splicing moves the node without copying, so the iterator in places_ stays valid.
    entries_.splice(entries_.begin(), entries_, found->second);
    return found->second->value;
}

std::shared_ptr<const void> DecodedCache::store(Entry entry) {
    const std::lock_guard lock(mutex_);
    // Another thread may have stored the same key since find; its value is answered and this one
    // dropped.
    if (const auto found = places_.find(entry.key); found != places_.end()) return found->second->value;
    size_ += entry.size;
    entries_.push_front(std::move(entry));
    places_.emplace(entries_.front().key, entries_.begin());
    // The newest stays even when it alone exceeds the capacity.
    while (size_ > capacity_ && entries_.size() > 1) {
        size_ -= entries_.back().size;
        places_.erase(entries_.back().key);
        entries_.pop_back();
    }
    return entries_.front().value;
}

}  // namespace folioport::pdfreader
