/*
 * Answers a yes-or-no question about a directory entry from its type, mode or name; errors while
 * reading the disk give false rather than an exception.
 */
#include "app/itemview/folders/FileFlag.h"

namespace folioport::itemview {

bool testFileFlag(const std::filesystem::directory_entry& file, FileFlag flag) {
    std::error_code error;
    switch (flag) {
        case FileFlag::folder: return file.is_directory(error);
        case FileFlag::readOnly: {
            using enum std::filesystem::perms;
            const auto status = file.status(error);
            // Mode 0444 counts as read-only, 0644 doesn't because its owner may write. For a link
            // it is the mode of the target.
            return exists(status) && (status.permissions() & (owner_write | group_write | others_write)) == none;
        }
        case FileFlag::hidden: return file.path().filename().native().starts_with('.');
        case FileFlag::shortcut: return file.is_symlink(error);
        case FileFlag::compressed: break;
    }
    return false;
}

}  // namespace folioport::itemview
