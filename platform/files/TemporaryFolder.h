#pragma once

#include <filesystem>
#include <utility>

#include "platform/files/Descriptor.h"

namespace folioport {

/// Makes a new folder "KwTmpDll%d", mode 0700, in `base`; without a base in the system's folder for temporary files.
/// An empty path when that isn't possible.
std::filesystem::path CreateTempWorkFolder(const std::filesystem::path& base);
std::filesystem::path CreateSystemTempWorkFolder();

/// A work folder that is removed with everything in it when its owner goes. What a killed process leaves is removed by
/// the next one of the same user that makes such a folder there.
class TemporaryFolder {
public:
    /// The name of each is this and a number.
    static constexpr const char* prefix = "KwTmpDll";

    TemporaryFolder() = default;
    /// Throws Failure (errorFileAccess) when no folder can be made.
    explicit TemporaryFolder(const std::filesystem::path& base);
    /// Next to `folder` if possible, so that files can be moved there; else in the system's folder.
    static TemporaryFolder beside(const std::filesystem::path& folder);
    TemporaryFolder(TemporaryFolder&& other) noexcept
        : path_(std::exchange(other.path_, {})), lock_(std::move(other.lock_)) {}
    TemporaryFolder& operator=(TemporaryFolder&& other) noexcept {
        std::swap(path_, other.path_);
        std::swap(lock_, other.lock_);
        return *this;
    }
    ~TemporaryFolder();

    const std::filesystem::path& path() const { return path_; }
    explicit operator bool() const { return !path_.empty(); }

private:
    std::filesystem::path path_;
    Descriptor lock_{-1};  // of the folder itself; the system lets go of it even when the process is killed
};

}  // namespace folioport
