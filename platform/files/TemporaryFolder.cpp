#include "platform/files/TemporaryFolder.h"

#include <cerrno>
#include <random>
#include <string>

#include <sys/stat.h>

#include "platform/files/files.h"
#include "platform/object/Failure.h"

namespace folioport {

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

TemporaryFolder::TemporaryFolder(const std::filesystem::path& base) : path_(CreateTempWorkFolder(base)) {
    if (path_.empty()) throw fileFailure(base.empty() ? "folder for temporary files" : base, errno);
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
