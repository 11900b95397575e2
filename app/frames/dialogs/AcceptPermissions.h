#pragma once

#include <filesystem>

class QWidget;

namespace folioport::window {

/// Lists the rights that a document withholds. `permissions` are those of IKwOfficeFile. True when the user goes on.
bool AcceptPermissions(QWidget* parent, const std::filesystem::path& file, int permissions);

}  // namespace folioport::window
