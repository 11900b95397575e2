#pragma once

#include <QString>
#include <filesystem>

// An item of the desktop is its absolute path: parent_path(), filename() and "/" are all that lists of ids were for.

namespace folioport::DorvUTILS {

/// The name of a file or folder, or with `forParsing` its whole path, as one line of text: bytes that are no UTF-8 and
/// control characters are replaced. "0" for an empty path.
QString DisplayNameABS(const std::filesystem::path& item, bool forParsing = false);

/// Links count as what they lead to.
bool IsFolder(const std::filesystem::path& item);
bool HasChildrenFolders(const std::filesystem::path& item);

}  // namespace folioport::DorvUTILS

namespace folioport::CN_Useful {

/// One of the user's folders by its name, such as "Desktop", "Personal" or "MyDocuments", "My Pictures", "Fonts",
/// "Templates", "Programs", "StartMenu", "Startup" or "Recycle"; blanks don't matter. Empty for any other name. The
/// folder may not exist yet.
std::filesystem::path AxGetShellFolder(const QString& name);

}  // namespace folioport::CN_Useful
