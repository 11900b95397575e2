/*
 * Maps a whole regular file read-only into memory; the view stays valid as long as the object,
 * even though the descriptor is closed when the constructor returns.
 */
#include "platform/files/MappedFile.h"

#include <cerrno>

#include <sys/mman.h>

#include "platform/files/Descriptor.h"
#include "platform/object/Failure.h"

namespace folioport {

MappedFile::MappedFile(const std::filesystem::path& file) {
    const Descriptor descriptor = openRegular(file);
    const std::size_t size = sizeOf(descriptor);
    // mmap() refuses a length of zero, so an empty file keeps an empty view and the destructor has
    // nothing to unmap.
    if (size == 0) return;
    const void* start = mmap(nullptr, size, PROT_READ, MAP_PRIVATE, descriptor, 0);
    if (start == MAP_FAILED) throw fileFailure(file, errno);
    bytes_ = {static_cast<const char*>(start), size};
}

MappedFile::~MappedFile() {
    if (!bytes_.empty()) munmap(const_cast<char*>(bytes_.data()), bytes_.size());
}

}  // namespace folioport
