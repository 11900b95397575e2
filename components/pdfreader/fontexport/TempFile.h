#pragma once

#include <filesystem>
#include <string_view>

/// New files in a work folder. None takes the place of another. All throw Failure (errorFileAccess), and leave nothing
/// then.
namespace folioport::pdfreader::TempFile {

/// Its name is "x", a number that no other of these files has, and the suffix.
std::filesystem::path create(const std::filesystem::path& folder, std::string_view suffix, std::string_view bytes);
/// A further such name for a file, in its folder.
std::filesystem::path createLink(const std::filesystem::path& file, std::string_view suffix);
/// A companion: the same name with another suffix.
void createBeside(std::filesystem::path file, std::string_view suffix, std::string_view bytes);

}  // namespace folioport::pdfreader::TempFile
