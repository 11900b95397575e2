#pragma once

#include <filesystem>
#include <vector>

namespace folioport::tools {

/// Writes documents of our own into a folder: a report in several formats, and some shorter ones.
std::vector<std::filesystem::path> writeSamples(const std::filesystem::path& folder);

}  // namespace folioport::tools
