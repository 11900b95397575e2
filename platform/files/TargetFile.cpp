#include "platform/files/TargetFile.h"

#include <cerrno>
#include <random>
#include <string>

#include <fcntl.h>
#include <sys/stat.h>
#include <unistd.h>

#include "platform/files/files.h"
#include "platform/object/Failure.h"

namespace folioport {

std::filesystem::path followLinks(std::filesystem::path path) {
    for (int count = 0; count < 40; ++count) {
        std::error_code error;
        const std::filesystem::path next = std::filesystem::read_symlink(path, error);
        if (error) return path;
        path = path.parent_path() / next;
    }
    throw fileFailure(path, ELOOP);
}

TargetFile::TargetFile(const std::filesystem::path& target) : target_(followLinks(target)) {
    if (!target_.has_filename()) throw fileFailure(target, target.empty() ? ENOENT : EISDIR);
    struct stat old {};
    const bool replaces = stat(target_.c_str(), &old) == 0;
    if (replaces) {
        if (S_ISDIR(old.st_mode)) throw fileFailure(target, EISDIR);
        if (!S_ISREG(old.st_mode)) throw Failure(errorFileAccess, target.string() + ": not a regular file");
        if (access(target_.c_str(), W_OK) != 0) throw fileFailure(target, errno);
    }

    std::string extension = target_.extension().string();
    if (extension.size() > 32) extension.clear();
    std::random_device random;
    int descriptor = -1;
    do {
        temporary_ = target_.parent_path() / (".folioport-" + std::to_string(random()) + extension);
        descriptor = open(temporary_.c_str(), O_WRONLY | O_CREAT | O_EXCL | O_CLOEXEC, replaces ? 0600 : 0666);
    } while (descriptor < 0 && errno == EEXIST);
    if (descriptor < 0) throw fileFailure(target, errno);

    struct stat created {};
    fstat(descriptor, &created);
    mode_ = (replaces ? old.st_mode : created.st_mode) & 0777;
    if (replaces && (old.st_uid != created.st_uid || old.st_gid != created.st_gid)) {
        // Only a privileged user can give a file away; for all others it is their own from now on.
        [[maybe_unused]] const int ignored = fchown(descriptor, old.st_uid, old.st_gid);
    }
    close(descriptor);
}

TargetFile::~TargetFile() {
    if (!temporary_.empty()) unlink(temporary_.c_str());
}

void TargetFile::commit() {
    // Many network drives and USB sticks have one mode for all files, and refuse another.
    [[maybe_unused]] const int ignored = chmod(temporary_.c_str(), mode_);
    moveTo(temporary_, target_);
    temporary_.clear();
}

}  // namespace folioport
