#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "components/pdfreader/objects/PdfObject.h"
#include "platform/object/Lazy.h"

namespace folioport::pdfreader {

/// The entries of a dictionary, in their order; of two equal keys the first counts. It is filled before it becomes a
/// PdfObject, and never after.
class PdfDict {
public:
    /// References are looked up in `xref`.
    explicit PdfDict(const XrefTable* xref = nullptr) : xref_(xref) {}

    void append(std::string_view key, PdfObject value);

    const XrefTable* xref() const { return xref_; }
    std::size_t length() const { return entries_.size(); }
    bool isType(std::string_view type) const { return get("Type").isNameOf(type); }
    /// Null for a key that isn't there.
    const PdfObject& get(std::string_view key) const { return getRaw(key).resolve(xref_); }
    /// For keys that have a short form.
    const PdfObject& get(std::string_view key, std::string_view otherKey) const {
        const PdfObject& value = get(key);
        return value.isNull() ? get(otherKey) : value;
    }
    const PdfObject& getRaw(std::string_view key) const;

    /// The index must be below the length.
    std::string_view keyAt(std::size_t index) const { return entries_[index].key; }
    const PdfObject& valueAt(std::size_t index) const { return valueAtRaw(index).resolve(xref_); }
    const PdfObject& valueAtRaw(std::size_t index) const { return entries_[index].value; }

private:
    struct Entry {
        std::string key;
        PdfObject value;
    };

    using Index = std::vector<std::uint32_t>;

    const Index& index() const;

    const XrefTable* xref_;
    std::vector<Entry> entries_;
    Lazy<Index> index_;  // of a large dictionary: the places of the entries, in the order of their keys
};

}  // namespace folioport::pdfreader
