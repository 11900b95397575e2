#pragma once

#include <filesystem>
#include <string>
#include <vector>

namespace folioport {

/// Makes a pivot folder with one paragraph for each line.
void writePivot(const std::filesystem::path& folder, const std::vector<std::string>& lines);

/// The text of each paragraph. Throws Failure when there is no document.
std::vector<std::string> readPivot(const std::filesystem::path& folder);

}  // namespace folioport
