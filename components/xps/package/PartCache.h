#pragma once

#include <cstddef>
#include <deque>
#include <map>
#include <memory>
#include <mutex>
#include <set>
#include <string>

namespace folioport::xps {

/// Keeps what was made of parts, also when that is nothing. Beyond its capacity it lets go of the oldest, but never of
/// the newest; what others still hold is found again. Any thread may use it.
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
        if (failed_.contains(key)) return nullptr;
        if (Pointer known = made_[key].lock()) return known;
        const Pointer content = make();
        made_[key] = content;
        if (content) {
            keep(content);
        } else {
            failed_.insert(key);
        }
        return content;
    }

private:
    void keep(const Pointer& content) {
        for (size_ += sizeOf_(*content); size_ > capacity_ && !kept_.empty(); kept_.pop_front())
            size_ -= sizeOf_(*kept_.front());
        kept_.push_back(content);
    }

    std::size_t capacity_ = 0;
    SizeOf sizeOf_ = [](const Content&) { return std::size_t{0}; };
    std::mutex mutex_;
    std::map<std::string, std::weak_ptr<const Content>> made_;
    std::set<std::string> failed_;
    std::deque<Pointer> kept_;  // the oldest first
    std::size_t size_ = 0;
};

}  // namespace folioport::xps
