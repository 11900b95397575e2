#include "platform/files/files.h"

#include <algorithm>
#include <cerrno>
#include <cstdint>
#include <cstdio>
#include <cstdlib>
#include <iterator>
#include <new>
#include <vector>

#include <fcntl.h>
#include <linux/magic.h>
#include <sys/stat.h>
#include <sys/vfs.h>
#include <unistd.h>

#include "platform/files/Descriptor.h"
#include "platform/files/TargetFile.h"
#include "platform/files/TemporaryFolder.h"
#include "platform/memory/largeBuffers.h"
#include "platform/object/Failure.h"

namespace folioport {

namespace {

std::string readUpTo(const std::filesystem::path& file, std::size_t limit) {
    const Descriptor descriptor = openRegular(file);
    std::string bytes;
    std::size_t used = 0;
    try {
        // One byte more than the file is said to have shows its end without another call.
        const std::uint64_t size = sizeOf(descriptor);
        const std::size_t room = std::min<std::size_t>(limit, size + 1);
        reserveLarge(bytes, room);
        bytes.resize(room);
        while (used < limit) {
            if (used == bytes.size()) bytes.resize(std::min(limit, 2 * used + 4096));
            const std::size_t count = readSome(descriptor, bytes.data() + used, bytes.size() - used, file);
            used += count;
            if (count == 0 || used == size) break;
        }
    } catch (const std::bad_alloc&) {
        throw fileFailure(file, ENOMEM);
    }
    bytes.resize(used);
    return bytes;
}

std::filesystem::path withoutTrailingSlash(std::filesystem::path path) {
    while (!path.has_filename() && path.has_relative_path()) path = path.parent_path();
    return path;
}

bool isInside(const std::filesystem::path& path, const std::filesystem::path& folder) {
    return std::ranges::mismatch(folder, path).in1 == folder.end();
}

void copyTree(const std::filesystem::path& source, const std::filesystem::path& destination) {
    const auto status = std::filesystem::symlink_status(source);
    if (std::filesystem::is_symlink(status)) {
        std::filesystem::copy_symlink(source, destination);
    } else if (std::filesystem::is_directory(status)) {
        std::filesystem::create_directory(destination);
        std::vector<std::filesystem::path> names;
        for (const auto& entry : std::filesystem::directory_iterator(source)) names.push_back(entry.path().filename());
        for (const auto& name : names) copyTree(source / name, destination / name);
    } else {
        copyFile(source, destination);
    }
}

// Failures to write name `target`.
void copyTo(const std::filesystem::path& destination, const std::filesystem::path& target,
            const std::filesystem::path& source, const std::function<void()>& checkpoint) {
    struct stat from = {};
    struct stat to = {};
    const Descriptor input = openRegular(source);
    // Emptied only after the look at what it is: it may be the source itself. In a folder like /tmp nobody may create a
    // file that is there already and belongs to another user, not even to write into it.
    constexpr int mode = O_WRONLY | O_CLOEXEC | O_NONBLOCK | O_NOCTTY;
    Descriptor output(open(destination.c_str(), mode));
    if (output < 0 && errno == ENOENT) output = Descriptor(open(destination.c_str(), mode | O_CREAT, 0666));
    if (output < 0 || fstat(output, &to) != 0 || fstat(input, &from) != 0) throw fileFailure(target, errno);
    if (from.st_dev == to.st_dev && from.st_ino == to.st_ino) return;
    if (!makeEmpty(output)) throw fileFailure(target, errno);

    constexpr std::size_t most = 64 << 20;
    while (copy_file_range(input, nullptr, output, nullptr, most, 0) > 0) {
        if (checkpoint) checkpoint();
    }
    // Whatever ended that, what is left (nothing, as a rule) goes the ordinary way, which also finds the true reason of
    // a failure: not every file system can copy by itself.
    char block[64 * 1024];
    while (const std::size_t count = readSome(input, block, sizeof block, source)) {
        for (std::size_t written = 0; written < count;) {
            const ssize_t result = write(output, block + written, count - written);
            if (result < 0 && errno == EINTR) continue;
            if (result <= 0) throw fileFailure(target, result < 0 ? errno : ENOSPC);
            written += result;
        }
        if (checkpoint) checkpoint();
    }
    if (!output.close()) throw fileFailure(target, errno);
}

/// The older file stands aside until the new one is complete.
void copyOver(const std::filesystem::path& source, const std::filesystem::path& destination) {
    if (const Descriptor writable(open(destination.c_str(), O_WRONLY | O_CLOEXEC)); writable < 0)
        throw fileFailure(destination, errno);
    const std::filesystem::path older = MakeTempFileName(destination.parent_path());
    if (older.empty()) throw fileFailure(destination, errno);
    bool isAside = false;
    try {
        copyTo(older, destination, destination, {});
        isAside = true;
        copyFile(source, destination);
    } catch (const Failure& failure) {
        try {
            if (isAside) copyFile(older, destination);
        } catch (const Failure&) {
            throw Failure(failure.code(), failure.text() + "; the former file is now " + older.string());
        }
        unlink(older.c_str());
        throw;
    }
    unlink(older.c_str());
}

}  // namespace

std::string readFile(const std::filesystem::path& file) { return readUpTo(file, std::string::npos); }

std::string readFileStart(const std::filesystem::path& file, std::size_t size) {
    try {
        return readUpTo(file, size);
    } catch (const Failure&) {
        return {};
    }
}

void requireReadableFile(const std::filesystem::path& file) { openRegular(file); }

bool isReadableFile(const std::filesystem::path& file) {
    std::error_code error;
    return std::filesystem::is_regular_file(file, error) && access(file.c_str(), R_OK) == 0;
}

int RemoveFileOrFolder(const std::filesystem::path& path) {
    const std::filesystem::path place = withoutTrailingSlash(path);
    std::error_code error;
    int failures = 0;
    if (std::filesystem::is_directory(std::filesystem::symlink_status(place, error))) {
        // The list is complete before anything below is touched: no folder stays open while the walk goes deeper.
        std::vector<std::filesystem::directory_entry> entries;
        for (std::filesystem::directory_iterator entry(place, error), end; !error && entry != end;
             entry.increment(error)) {
            entries.push_back(*entry);
        }
        for (const auto& entry : entries) {
            if (!entry.is_symlink(error) && entry.is_directory(error)) {  // known from the list, without a look
                RemoveFileOrFolder(entry.path());  // what stays there is counted through this folder
            } else if (unlink(entry.path().c_str()) != 0 && errno != ENOENT) {
                ++failures;
            }
        }
        if (rmdir(place.c_str()) != 0 && errno != ENOENT) ++failures;
    } else if (unlink(place.c_str()) != 0 && errno != ENOENT && errno != ENOTDIR) {
        ++failures;
    }
    return failures;
}

int CopyFolderRecursive(const std::filesystem::path& source, const std::filesystem::path& destination) {
    if (source.empty() || destination.empty()) throw Failure(E_INVALIDARG, "a copy needs a source and a destination");
    try {
        const std::filesystem::path from = std::filesystem::canonical(source);
        const std::filesystem::path named = std::filesystem::absolute(withoutTrailingSlash(destination));
        const std::filesystem::path parent = std::filesystem::canonical(named.parent_path());
        const std::filesystem::path to = parent / named.filename();
        if (isInside(to, from) || isInside(from, to)) return 1;

        // Copy and older content lie in a work folder beside the destination, so both moves are mere renames.
        const TemporaryFolder work(parent);
        const std::filesystem::path copy = work.path() / "new";
        const std::filesystem::path old = work.path() / "old";
        copyTree(from, copy);
        const bool replaces = std::filesystem::exists(std::filesystem::symlink_status(to));
        if (replaces) moveTo(to, old);
        try {
            moveTo(copy, to);
        } catch (const Failure&) {
            if (replaces) moveTo(old, to);
            return 1;
        }
        return 0;
    } catch (const std::filesystem::filesystem_error&) {
        return 1;
    } catch (const Failure&) {
        return 1;
    }
}

std::filesystem::path MakeTempFileName(const std::filesystem::path& folder) {
    if (folder.empty()) return MakeSystemTempFileName();
    std::string name = (folder / "KwTmpXXXXXX").string();
    const Descriptor descriptor(mkostemp(name.data(), O_CLOEXEC));
    return descriptor < 0 ? std::filesystem::path() : std::filesystem::path(name);
}

std::filesystem::path MakeSystemTempFileName() {
    std::error_code error;
    const std::filesystem::path folder = std::filesystem::temp_directory_path(error);
    return error ? std::filesystem::path() : MakeTempFileName(folder);
}

bool isOnLinuxDrive(const std::filesystem::path& folder) {
    constexpr std::uint32_t kinds[] = {EXT4_SUPER_MAGIC, TMPFS_MAGIC,      BTRFS_SUPER_MAGIC,
                                       XFS_SUPER_MAGIC,  F2FS_SUPER_MAGIC, OVERLAYFS_SUPER_MAGIC};
    struct statfs system {};
    return statfs(folder.c_str(), &system) == 0 &&
           std::ranges::find(kinds, static_cast<std::uint32_t>(system.f_type)) != std::end(kinds);
}

void copyFile(const std::filesystem::path& source, const std::filesystem::path& destination,
              const std::function<void()>& checkpoint) {
    copyTo(destination, destination, source, checkpoint);
}

void copyFile(const std::filesystem::path& source, const TargetFile& target, const std::function<void()>& checkpoint) {
    copyTo(target.path(), target.target(), source, checkpoint);
}

void moveTo(const std::filesystem::path& source, const std::filesystem::path& destination) {
    if (std::rename(source.c_str(), destination.c_str()) == 0) return;
    const int reason = errno;
    std::error_code error;
    if (!std::filesystem::exists(std::filesystem::symlink_status(destination, error))) {
        try {
            copyTree(source, destination);
        } catch (const std::exception&) {
            const Failure failure = currentFailure();
            RemoveFileOrFolder(destination);
            throw failure;
        }
    } else if (isReadableFile(source) && isReadableFile(destination)) {
        copyOver(source, destination);
    } else {
        throw fileFailure(destination, reason);
    }
    RemoveFileOrFolder(source);
}

std::filesystem::path pathInside(const std::filesystem::path& folder, std::string_view name) {
    std::string slashes(name);
    std::ranges::replace(slashes, '\\', '/');
    std::filesystem::path inside;
    for (const auto& part : std::filesystem::path(slashes).relative_path()) {
        if (part.empty() || part == ".") continue;
        if (part != "..") {
            inside /= part;
        } else if (!inside.empty()) {
            inside = inside.parent_path();
        } else {
            throw Failure(errorFileFormat, '"' + std::string(name) + "\" leads out of its folder");
        }
    }
    // The system would read a name only up to a zero byte, "..\0" as "..".
    if (name.find('\0') != std::string_view::npos) throw Failure(errorFileFormat, "a file name has a zero byte in it");
    return inside.empty() ? folder : folder / inside;
}

std::filesystem::path numberedName(const std::filesystem::path& file, int number) {
    if (number == 0) return file;
    char digits[16];
    std::snprintf(digits, sizeof digits, "_%03d", number);
    return file.parent_path() / (file.stem().string() + digits + file.extension().string());
}

std::filesystem::path companionFolder(const std::filesystem::path& page) {
    return page.parent_path() / (page.stem().string() + "_files");
}

}  // namespace folioport
