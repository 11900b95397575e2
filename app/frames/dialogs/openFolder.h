#pragma once

#include <filesystem>

class QWidget;

namespace folioport::window {

/// Shows a folder in the desktop's file manager. Where there is none, a message tells the path.
void openFolder(QWidget* parent, const std::filesystem::path& folder);

}  // namespace folioport::window
