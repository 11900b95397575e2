#include "platform/files/TemporaryFolder.h"

#include <algorithm>
#include <cerrno>
#include <iterator>
#include <mutex>
#include <random>
#include <set>
#include <string>

#include <fcntl.h>
#include <linux/magic.h>
#include <sys/file.h>
#include <sys/stat.h>
#include <sys/vfs.h>
#include <unistd.h>

#include "platform/files/files.h"
#include "platform/object/Failure.h"

namespace folioport {

namespace {

/// The sticky bit does nothing in a private folder, so it tells those that their owner has locked from others.
constexpr mode_t lockedMark = S_ISVTX;

bool isNamedAsTemporary(const std::filesystem::path& folder) {
    return folder.filename().native().starts_with(TemporaryFolder::prefix);
}

/// Whether all who see the folder see its locks too. On a network drive other machines may not.
bool sharesLocks(const std::filesystem::path& folder) {
    constexpr std::uint32_t kinds[] = {EXT4_SUPER_MAGIC, TMPFS_MAGIC,      BTRFS_SUPER_MAGIC,
                                       XFS_SUPER_MAGIC,  F2FS_SUPER_MAGIC, OVERLAYFS_SUPER_MAGIC};
    struct statfs system {};
    return statfs(folder.c_str(), &system) == 0 &&
           std::ranges::find(kinds, static_cast<std::uint32_t>(system.f_type)) != std::end(kinds);
}

Descriptor openFolder(const std::filesystem::path& folder) {
    return Descriptor(open(folder.c_str(), O_RDONLY | O_DIRECTORY | O_NOFOLLOW | O_CLOEXEC));
}

bool lockFolder(const Descriptor& folder) { return flock(folder, LOCK_EX | LOCK_NB) == 0; }

/// None when it can't be locked: such a folder serves as well, but stays when the process is killed.
Descriptor lockAndMark(const std::filesystem::path& folder) {
    constexpr int most = 256;  // the other descriptors of a process are for files
    Descriptor descriptor = openFolder(folder);
    struct stat status {};
    const bool isLocked = descriptor < most && fstat(descriptor, &status) == 0 && lockFolder(descriptor);
    return isLocked && fchmod(descriptor, status.st_mode | lockedMark) == 0 ? std::move(descriptor) : Descriptor(-1);
}

void removeIfAbandoned(const std::filesystem::path& path) {
    struct stat status {};
    const bool wasLocked = lstat(path.c_str(), &status) == 0 && (status.st_mode & lockedMark) != 0;
    if (!wasLocked || status.st_uid != geteuid()) return;
    const Descriptor folder = openFolder(path);
    if (lockFolder(folder)) RemoveFileOrFolder(path);
}

/// Searches each place once in a process, and of a crowded one no more than takes a few milliseconds.
void removeAbandoned(const std::filesystem::path& place) {
    static std::mutex mutex;
    static auto& searched = *new std::set<std::filesystem::path>;  // outlives every thread
    {
        std::lock_guard guard(mutex);
        if (!searched.insert(place).second) return;
    }
    int most = 10'000;
    std::error_code error;
    for (std::filesystem::directory_iterator entry(place, error), end; !error && entry != end && most-- > 0;
         entry.increment(error)) {
        if (isNamedAsTemporary(entry->path())) removeIfAbandoned(entry->path());
    }
}

}  // namespace

std::filesystem::path CreateTempWorkFolder(const std::filesystem::path& base) {
    if (base.empty()) return CreateSystemTempWorkFolder();
    std::random_device random;
    std::uniform_int_distribution number(0, 99'999'999);
    for (int attempt = 0; attempt < 1000; ++attempt) {
        std::filesystem::path folder = base / (TemporaryFolder::prefix + std::to_string(number(random)));
        if (mkdir(folder.c_str(), 0700) == 0) return folder;
        if (errno != EEXIST) break;
    }
    return {};
}

std::filesystem::path CreateSystemTempWorkFolder() {
    std::error_code error;
    const std::filesystem::path base = std::filesystem::temp_directory_path(error);
    if (error) {
        errno = error.value();
        return {};
    }
    return CreateTempWorkFolder(base);
}

TemporaryFolder::TemporaryFolder(const std::filesystem::path& base) {
    std::error_code error;
    const std::filesystem::path place = base.empty() ? std::filesystem::temp_directory_path(error) : base;
    // What lies in another such folder goes with that.
    const bool needsLock = !isNamedAsTemporary(place) && sharesLocks(place);
    if (needsLock) removeAbandoned(place);
    path_ = CreateTempWorkFolder(place);
    if (path_.empty()) throw fileFailure(base.empty() ? "folder for temporary files" : base, errno);
    if (needsLock) lock_ = lockAndMark(path_);
}

TemporaryFolder TemporaryFolder::beside(const std::filesystem::path& folder) try {
    return TemporaryFolder(std::filesystem::canonical(folder).parent_path());
} catch (const std::exception&) {
    return TemporaryFolder(std::filesystem::path());
}

TemporaryFolder::~TemporaryFolder() {
    if (!path_.empty()) RemoveFileOrFolder(path_);
}

}  // namespace folioport
