#pragma once

#include <unordered_map>

#include "components/pdfreader/objects/PdfObject.h"

namespace folioport::pdfreader {

/// What was made of arrays, dictionaries and streams, once for each. One thread uses it at a time.
template <class Value>
class ObjectCache {
public:
    /// `make` may ask this cache for other objects. What is made of an object without an identity isn't kept.
    template <class Make>
    Value get(const PdfObject& object, Make&& make) {
        if (!object.identity()) return make();
        if (const auto found = entries_.find(object.identity()); found != entries_.end()) return found->second.value;
        return entries_.try_emplace(object.identity(), object, make()).first->second.value;
    }

private:
    struct Entry {
        PdfObject object;  // keeps its address from being used again
        Value value;
    };

    std::unordered_map<const void*, Entry> entries_;
};

}  // namespace folioport::pdfreader
