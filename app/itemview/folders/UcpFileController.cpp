/*
 * Connects the listing of a folder with the watching of it and turns names into paths.
 * `CheckDirectory` starts the watcher and then hands out the entries until the callback declines
 * or reading fails.
 */
#include "app/itemview/folders/UcpFileController.h"

#include "app/itemview/container/raiseEvent.h"
#include "app/util/shellFolders.h"

namespace folioport::itemview {

UcpFileController::UcpFileController() {
    watcher_.OnFileChange = [this](const FileChanges& changes) { raiseEvent(OnFileChanged, changes); };
    watcher_.OnFolderLost = [this] { raiseEvent(OnFolderLost); };
}

void UcpFileController::CheckDirectory(const std::filesystem::path& folder, const AddFile& addFile) {
    watcher_.SetPidl(folder);  // first, so that no change is lost meanwhile
    std::error_code error;
    std::filesystem::directory_iterator entry(folder, error);
    // Set before the loop, because the controller may be gone once `addFile` returns false.
    currentFolder_ = error ? std::filesystem::path() : folder;
    while (!error && entry != std::filesystem::directory_iterator() && addFile(*entry)) entry.increment(error);
}

std::filesystem::path UcpFileController::GetPidlByName(const QString& name) {
    if (name == "MyComputer") return "/";
    if (auto folder = CN_Useful::AxGetShellFolder(name); !folder.empty()) return folder;
    const auto path = std::filesystem::path(name.toStdString()).lexically_normal();
    std::error_code error;
    if (!path.is_absolute() || !exists(std::filesystem::symlink_status(path, error))) return {};
    // "/home/b/" becomes "/home/b"; with the slash its parent path would be the same folder, and
    // going up would lead nowhere.
    return path.has_filename() ? path : path.parent_path();
}

}  // namespace folioport::itemview
