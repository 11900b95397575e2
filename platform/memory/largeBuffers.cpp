#include "platform/memory/largeBuffers.h"

#include <memory>

#include <sys/mman.h>

namespace folioport {

void preferLargePages(void* buffer, std::size_t size) {
    constexpr std::size_t largePage = 2 << 20;
    if (std::align(largePage, largePage, buffer, size)) madvise(buffer, size / largePage * largePage, MADV_HUGEPAGE);
}

}  // namespace folioport
