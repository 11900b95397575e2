#pragma once

#include <list>
#include <map>
#include <memory>
#include <mutex>
#include <typeindex>

#include "components/pdfreader/objects/PdfObject.h"

namespace folioport::pdfreader {

/// What was decoded from stream objects, shared by all threads. Beyond its capacity it forgets what was used longest
/// ago, but never the newest.
class DecodedCache {
public:
    explicit DecodedCache(std::size_t capacity = 64 << 20) : capacity_(capacity) {}

    /// `make` answers a `std::shared_ptr<Value>`, or null for what mustn't be kept; a Value tells its `byteSize()`. It
    /// runs outside the lock: of two threads that make the same, the first to store wins.
    template <class Value, class Make>
    std::shared_ptr<const Value> get(const PdfObject& stream, Make&& make) {
        const Key key{stream.identity(), typeid(Value)};
        if (auto found = find(key)) return std::static_pointer_cast<const Value>(std::move(found));
        const std::shared_ptr<const Value> made = make();
        return made ? std::static_pointer_cast<const Value>(store({key, stream, made, made->byteSize()})) : nullptr;
    }

    void clear();

private:
    using Key = std::pair<const void*, std::type_index>;

    struct Entry {
        Key key;
        PdfObject stream;  // keeps its address from being used again
        std::shared_ptr<const void> value;
        std::size_t size;
    };

    std::shared_ptr<const void> find(const Key& key);
    std::shared_ptr<const void> store(Entry entry);

    const std::size_t capacity_;
    std::mutex mutex_;
    std::list<Entry> entries_;  // the last used first
    std::map<Key, std::list<Entry>::iterator> places_;
    std::size_t size_ = 0;
};

}  // namespace folioport::pdfreader
