/*
 * Keeps entries in the order they were appended, and finds a key by scanning a small dictionary or
 * by binary search over sorted places in a large one.
 */
#include "components/pdfreader/objects/PdfDict.h"

#include <algorithm>
#include <numeric>

namespace folioport::pdfreader {
namespace {

constexpr std::size_t mostEntriesWithoutIndex = 32;
constexpr std::size_t usualEntryCount = 4;

}  // namespace

void PdfDict::append(std::string_view key, PdfObject value) {
    // At 32 entries or more, the coming entry makes any sorted index out of date, so the next
    // look-up must build it anew.
    if (length() >= mostEntriesWithoutIndex) index_ = {};
    entries_.reserve(usualEntryCount);
    entries_.push_back({std::string(key), std::move(value)});
}

const PdfObject& PdfDict::getRaw(std::string_view key) const {
    if (length() <= mostEntriesWithoutIndex) {
        const auto found = std::ranges::find(entries_, key, &Entry::key);
        return found == entries_.end() ? PdfObject::null() : found->value;
    }
    const auto found = std::ranges::lower_bound(index(), key, {}, [this](std::size_t place) { return keyAt(place); });
    return found == index().end() || keyAt(*found) != key ? PdfObject::null() : valueAtRaw(*found);
}

const PdfDict::Index& PdfDict::index() const {
    return index_.get([this] {
        auto places = std::make_unique<Index>(length());
        std::iota(places->begin(), places->end(), 0);
        // Stable, so equal keys stay in file order and the binary search lands on the first, as
        // the scan does.
        std::ranges::stable_sort(*places, {}, [this](std::size_t place) { return keyAt(place); });
        return places;
    });
}

}  // namespace folioport::pdfreader
