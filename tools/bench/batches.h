#pragma once

#include <filesystem>

namespace folioport::tools {

/// Converts the documents below `folder` through the engine, on every road with one thread and with all, and prints a
/// line for each. False when one couldn't be measured.
bool measureBatches(const std::filesystem::path& folder);

}  // namespace folioport::tools
