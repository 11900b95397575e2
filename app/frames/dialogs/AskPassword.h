#pragma once

#include <filesystem>
#include <optional>
#include <string>

class QWidget;

namespace folioport::window {

/// The password of a document; none when the user cancels.
std::optional<std::string> AskPassword(QWidget* parent, const std::filesystem::path& file, bool wasWrong);

}  // namespace folioport::window
