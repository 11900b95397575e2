#pragma once

#include <filesystem>
#include <utility>

#include "platform/files/TemporaryFolder.h"

namespace folioport::common {

/// A folder for the files of one conversion, made when the first is needed.
class ScratchFolder {
public:
    /// It lies beside `neighbour` if possible, so that its files can be moved there.
    explicit ScratchFolder(std::filesystem::path neighbour = {}) : neighbour_(std::move(neighbour)) {}

    /// A name that no file has yet.
    std::filesystem::path newFile();

private:
    std::filesystem::path neighbour_;
    TemporaryFolder folder_;
    int count_ = 0;
};

}  // namespace folioport::common
