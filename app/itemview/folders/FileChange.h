#pragma once

#include <filesystem>
#include <vector>

namespace folioport::itemview {

enum class FileAction { added = 1, removed, modified, renamedFrom, renamedTo };

/// One event of a watched folder. A rename is two: first the old name, then the new one.
struct FileChange {
    FileAction action;
    std::filesystem::path path;

    bool operator==(const FileChange&) const = default;
};

using FileChanges = std::vector<FileChange>;

}  // namespace folioport::itemview
