#pragma once

#include <filesystem>

namespace folioport::itemview {

/// What is asked of a file or folder: `compressed` never holds, `hidden` is a leading dot in its name, `shortcut` a
/// symbolic link, which is also a folder when it leads to one, and `readOnly` a mode that lets nobody write.
enum class FileFlag { folder, compressed, readOnly, hidden, shortcut };

bool testFileFlag(const std::filesystem::directory_entry& file, FileFlag flag);

}  // namespace folioport::itemview
