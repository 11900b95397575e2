#pragma once

#include <malloc.h>

namespace folioport::tools {

/// For programs that convert one document after another. The memory of a small document, or of a page painted for the
/// screen, is kept for the next, which spares its page faults; larger blocks go back to the system at once. By default
/// the limits grow with the largest block that was freed, and each thread keeps the memory of its largest document.
inline void tuneAllocator() {
    constexpr int megabyte = 1024 * 1024;
    mallopt(M_MMAP_THRESHOLD, 8 * megabyte);
    mallopt(M_TRIM_THRESHOLD, 24 * megabyte);
}

}  // namespace folioport::tools
