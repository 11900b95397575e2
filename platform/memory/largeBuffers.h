#pragma once

#include <cstddef>

namespace folioport {

/// Asks the system for large memory pages under a buffer that is about to be filled whole. To touch fresh memory in
/// small pages costs more than to paint a page of text into it.
void preferLargePages(void* buffer, std::size_t size);

/// The same for a string or a vector of bytes, which gets room for so many.
template <class Bytes>
void reserveLarge(Bytes& bytes, std::size_t size) {
    bytes.reserve(size);
    preferLargePages(bytes.data(), size);
}

}  // namespace folioport
