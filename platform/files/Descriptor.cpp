/*
 * Opens regular files and wraps the system's calls for reading, writing and closing, so that
 * callers needn't handle interrupted or partial transfers themselves.
 */
#include "platform/files/Descriptor.h"

#include <cerrno>

#include <fcntl.h>
#include <sys/stat.h>
#include <unistd.h>

#include "platform/object/Failure.h"

namespace folioport {

// The number is given up before the system closes it, so a failed close isn't repeated by the
// destructor. A descriptor already closed counts as success.
bool Descriptor::close() { return number_ < 0 || ::close(std::exchange(number_, -1)) == 0; }

Descriptor openRegular(const std::filesystem::path& file) {
    // Looks before it opens, since opening alone can wait for a pipe's other end or move a device.
    struct stat status {};
    if (stat(file.c_str(), &status) != 0) throw fileFailure(file, errno);
    if (S_ISREG(status.st_mode)) {
        Descriptor descriptor(open(file.c_str(), O_RDONLY | O_CLOEXEC | O_NONBLOCK | O_NOCTTY));
        // The path may name something else by now, so the opened file itself is examined again.
        if (descriptor < 0 || fstat(descriptor, &status) != 0) throw fileFailure(file, errno);
        if (S_ISREG(status.st_mode)) return descriptor;
    }
    if (S_ISDIR(status.st_mode)) throw fileFailure(file, EISDIR);
    throw Failure(errorFileAccess, file.string() + ": not a regular file");
}

std::uint64_t sizeOf(const Descriptor& file) {
    struct stat status {};
    // A failure looks like an empty file.
    return fstat(file, &status) == 0 ? status.st_size : 0;
}

std::size_t readSome(int file, char* bytes, std::size_t size, const std::filesystem::path& path) {
    ssize_t count;
    do {
        count = read(file, bytes, size);
    } while (count < 0 && errno == EINTR);
    if (count < 0) throw fileFailure(path, errno);
    return count;
}

int writeAll(int file, std::string_view bytes) {
    while (!bytes.empty()) {
        const ssize_t count = write(file, bytes.data(), bytes.size());
        if (count < 0 && errno == EINTR) continue;
        // A write that accepts nothing without an error is reported as a full disk; otherwise the
        // loop would never end.
        if (count <= 0) return count < 0 ? errno : ENOSPC;
        bytes.remove_prefix(count);
    }
    return 0;
}

}  // namespace folioport
