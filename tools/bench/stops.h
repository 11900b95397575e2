#pragma once

#include <filesystem>

namespace folioport::tools {

/// Converts each document of the folder to several formats, and stops that at ten moments. Prints the longest time
/// until the calls have ended. False when something couldn't be measured.
bool measureStops(const std::filesystem::path& documents);

}  // namespace folioport::tools
