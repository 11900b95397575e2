#pragma once

#include <cstddef>
#include <deque>
#include <map>
#include <memory>
#include <mutex>
#include <string>
#include <utility>

namespace folioport::xps {

/// Keeps what was made of parts, also when that is nothing. Beyond its capacity it forgets the oldest, but never the
/// newest. Any thread may use it.
template <class Content>
class PartCache {
public:
    using Pointer = std::shared_ptr<const Content>;
    using SizeOf = std::size_t (*)(const Content&);

    /// Without a bound.
    PartCache() = default;
    PartCache(std::size_t capacity, SizeOf sizeOf) : capacity_(capacity), sizeOf_(sizeOf) {}

    /// Other threads wait for `make`, so that nothing is made twice.
    template <class Make>
    Pointer get(const std::string& key, Make&& make) {
        const std::lock_guard lock(mutex_);
        if (const auto known = contents_.find(key); known != contents_.end()) return known->second;
        const Pointer content = contents_[key] = make();
        if (content && sizeOf_) makeRoomFor(key, sizeOf_(*content));
        return content;
    }

private:
    void makeRoomFor(const std::string& key, std::size_t size) {
        for (size_ += size; size_ > capacity_ && !sizes_.empty(); sizes_.pop_front()) {
            contents_.erase(sizes_.front().first);
            size_ -= sizes_.front().second;
        }
        sizes_.emplace_back(key, size);
    }

    std::size_t capacity_ = 0;
    SizeOf sizeOf_ = nullptr;
    std::mutex mutex_;
    std::map<std::string, Pointer> contents_;
    std::deque<std::pair<std::string, std::size_t>> sizes_;  // by key, the oldest first
    std::size_t size_ = 0;
};

}  // namespace folioport::xps
