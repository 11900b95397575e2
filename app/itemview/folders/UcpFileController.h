#pragma once

#include <QString>

#include "app/itemview/folders/UcpThreadFilesUpdating.h"

namespace folioport::itemview {

/// Lists a folder and then tells what changes in it.
class UcpFileController {
public:
    UcpFileController();

    /// Takes an entry of a folder, and answers whether it wants the next; if not, the controller may be gone.
    using AddFile = std::function<bool(const std::filesystem::directory_entry& file)>;

    /// Leaves the former folder and hands over the entries of this one, in no order. One that is missing or unreadable
    /// has none.
    void CheckDirectory(const std::filesystem::path& folder, const AddFile& addFile);
    /// The folder that was listed last; empty when it couldn't be.
    const std::filesystem::path& CurrentFolder() const { return currentFolder_; }

    /// The file or folder with this absolute path, or a folder's such as "Desktop" or "MyComputer". Empty when there is
    /// none.
    static std::filesystem::path GetPidlByName(const QString& name);

    std::function<void(const FileChanges& changes)> OnFileChanged;
    /// The folder has to be listed again: changes were lost, or it is gone.
    std::function<void()> OnFolderLost;

private:
    std::filesystem::path currentFolder_;
    UcpThreadFilesUpdating watcher_;
};

}  // namespace folioport::itemview
