#pragma once

#include <filesystem>
#include <mutex>
#include <utility>

#include "platform/files/TemporaryFolder.h"

namespace folioport::pdfreader {

/// Where the files of one document's exported fonts lie. The reader and those fonts share it by `shared_ptr`, and the
/// last of them removes it. Any thread may ask it.
class WorkFolder {
public:
    /// Without a base it will lie in the system's folder for temporary files.
    explicit WorkFolder(std::filesystem::path base = {}) : base_(std::move(base)) {}

    /// The first call makes the folder. Throws Failure (errorFileAccess) when that isn't possible.
    const std::filesystem::path& path() {
        const std::lock_guard lock(mutex_);
        if (!folder_) folder_ = TemporaryFolder(base_);
        return folder_.path();
    }

private:
    const std::filesystem::path base_;
    std::mutex mutex_;
    TemporaryFolder folder_;
};

}  // namespace folioport::pdfreader
