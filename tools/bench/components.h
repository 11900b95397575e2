#pragma once

#include <filesystem>

namespace folioport::tools {

/// Drives single format components with large documents, made ones and some of `corpus`, and prints a line for each.
/// False when one couldn't be measured.
bool measureComponents(const std::filesystem::path& corpus);

}  // namespace folioport::tools
