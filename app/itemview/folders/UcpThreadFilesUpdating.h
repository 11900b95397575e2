#pragma once

#include <QScopedPointer>
#include <QSocketNotifier>
#include <functional>

#include "app/itemview/folders/FileChange.h"
#include "platform/files/Descriptor.h"

namespace folioport::itemview {

/// Watches one folder, without what lies in its subfolders, and tells of its changes from the event loop.
class UcpThreadFilesUpdating {
public:
    ~UcpThreadFilesUpdating();

    /// Watches this folder in place of the former one; an empty path or a folder that can't be watched ends it.
    void SetPidl(const std::filesystem::path& folder);

    /// All changes that the system had to tell at one time.
    std::function<void(const FileChanges& changes)> OnFileChange;
    /// Changes were lost, or the folder itself is gone.
    std::function<void()> OnFolderLost;

private:
    void read();

    std::filesystem::path folder_;
    Descriptor queue_{-1};
    QScopedPointer<QSocketNotifier, QScopedPointerDeleteLater> notifier_;  // may end inside its own signal
};

}  // namespace folioport::itemview
