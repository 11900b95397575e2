#include "platform/memory/largeBuffers.h"

#include <memory>

#include <sys/mman.h>

namespace folioport {

void preferLargePages(void* buffer, std::size_t size) {
    constexpr std::size_t largePage = 2 << 20;
    if (std::align(largePage, largePage, buffer, size)) madvise(buffer, size / largePage * largePage, MADV_HUGEPAGE);
}

void takePagesAtOnce(void* buffer, std::size_t size) {
    constexpr std::size_t page = 4096;
    if (std::align(page, page, buffer, size)) madvise(buffer, size / page * page, MADV_POPULATE_WRITE);
}

}  // namespace folioport
