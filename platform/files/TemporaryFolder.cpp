#include "platform/files/TemporaryFolder.h"

#include <cerrno>
#include <mutex>
#include <random>
#include <set>
#include <string>

#include <fcntl.h>
#include <sys/file.h>
#include <sys/stat.h>
#include <unistd.h>

#include "platform/files/files.h"
#include "platform/object/Failure.h"

namespace folioport {

namespace {

/// The sticky bit does nothing in a private folder, so it tells those that their owner has locked from others.
constexpr mode_t lockedMark = S_ISVTX;
constexpr mode_t privateFolder = 0700;

bool isNamedAsTemporary(const std::filesystem::path& folder) {
    return folder.filename().native().starts_with(TemporaryFolder::prefix);
}

Descriptor openFolder(const std::filesystem::path& folder) {
    return Descriptor(open(folder.c_str(), O_RDONLY | O_DIRECTORY | O_NOFOLLOW | O_CLOEXEC));
}

bool lockFolder(const Descriptor& folder) { return flock(folder, LOCK_EX | LOCK_NB) == 0; }

bool isStillAt(const std::filesystem::path& path, const Descriptor& folder) {
    struct stat own {};
    struct stat named {};
    return fstat(folder, &own) == 0 && lstat(path.c_str(), &named) == 0 && own.st_dev == named.st_dev &&
           own.st_ino == named.st_ino;
}

/// Locks a new folder that was made with the mark. False when another run took it for an abandoned one meanwhile.
bool lockMarked(const std::filesystem::path& path, Descriptor& lock) {
    constexpr int most = 256;  // the other descriptors of a process are for files
    Descriptor folder = openFolder(path);
    const bool isLocked = folder >= 0 && lockFolder(folder);
    if (isLocked ? !isStillAt(path, folder) : errno == EWOULDBLOCK) return false;
    if (isLocked && folder < most) {
        lock = std::move(folder);
        return true;
    }
    // It serves as well without a lock, but stays when the process is killed.
    return rmdir(path.c_str()) == 0 && mkdir(path.c_str(), privateFolder) == 0;
}

void removeIfAbandoned(const std::filesystem::path& path) {
    const auto isMarked = [](const struct stat& status) { return (status.st_mode & lockedMark) != 0; };
    struct stat status {};
    if (lstat(path.c_str(), &status) != 0 || !isMarked(status) || status.st_uid != geteuid()) return;
    const Descriptor folder = openFolder(path);
    if (lockFolder(folder) && fstat(folder, &status) == 0 && isMarked(status)) RemoveFileOrFolder(path);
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

/// Empty when none can be made.
std::filesystem::path makeFolder(const std::filesystem::path& base, mode_t mode) {
    std::random_device random;
    std::uniform_int_distribution number(0, 99'999'999);
    for (int attempt = 0; attempt < 1000; ++attempt) {
        std::filesystem::path folder = base / (TemporaryFolder::prefix + std::to_string(number(random)));
        if (mkdir(folder.c_str(), mode) == 0) return folder;
        if (errno != EEXIST) break;
    }
    return {};
}

}  // namespace

std::filesystem::path CreateTempWorkFolder(const std::filesystem::path& base) {
    return base.empty() ? CreateSystemTempWorkFolder() : makeFolder(base, privateFolder);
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
    if (error) throw fileFailure("folder for temporary files", error.value());
    // What lies in another such folder goes with that.
    const bool needsLock = !isNamedAsTemporary(place) && isOnLinuxDrive(place);
    if (needsLock) removeAbandoned(place);
    do {
        path_ = makeFolder(place, needsLock ? privateFolder | lockedMark : privateFolder);
        if (path_.empty()) throw fileFailure(base.empty() ? "folder for temporary files" : base, errno);
    } while (needsLock && !lockMarked(path_, lock_));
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
