#pragma once

#include <QFlags>
#include <QString>
#include <filesystem>

class QWidget;

namespace folioport::DorvUTILS {

/// Folders that may not be chosen.
enum DorvSelDirParam {
    sdRemovable = 1 << 0,
    sdDisc = 1 << 1,
    sdMemory = 1 << 2,     // on a file system that is lost when the computer is switched off
    sdNetwork = 1 << 3,    // or where nobody can tell
    sdDriveRoot = 1 << 4,  // where a file system is mounted
    sdLink = 1 << 5,
    sdReadOnly = 1 << 6,
};
using DorvSelDirParams = QFlags<DorvSelDirParam>;

bool isRefused(const std::filesystem::path& folder, DorvSelDirParams refused);

/// Lets the user choose a folder, beginning at `folder`, which may not exist yet and becomes the chosen one. False, and
/// nothing changes, when the user cancels.
bool SelectDirectory(const QString& caption, std::filesystem::path& folder, DorvSelDirParams refused = {},
                     QWidget* owner = nullptr);

}  // namespace folioport::DorvUTILS
