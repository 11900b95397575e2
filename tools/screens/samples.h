#pragma once

#include <filesystem>
#include <vector>

namespace folioport::tools {

/// Writes documents of our own into a folder: a report in several formats, some shorter ones, and at last the welcome of
/// `examples`, which lies in the current folder.
std::vector<std::filesystem::path> writeSamples(const std::filesystem::path& folder);

}  // namespace folioport::tools
