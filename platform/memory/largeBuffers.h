#pragma once

#include <cstddef>

namespace folioport {

/// Asks the system for large memory pages under a buffer that is about to be filled whole. To touch fresh memory in
/// small pages costs more than to paint a page of text into it.
void preferLargePages(void* buffer, std::size_t size);

/// Gets all memory pages of a buffer that is about to be filled whole in one call: each first touch of a page would
/// interrupt the program. For what is too small for large pages.
void takePagesAtOnce(void* buffer, std::size_t size);

/// As preferLargePages() for a string or a vector, which gets room for so many items.
template <class Items>
void reserveLarge(Items& items, std::size_t count) {
    items.reserve(count);
    preferLargePages(items.data(), count * sizeof(typename Items::value_type));
}

}  // namespace folioport
