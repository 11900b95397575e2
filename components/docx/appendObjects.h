#pragma once

#include <filesystem>
#include <string>

namespace folioport::docx {

/// Appends the paragraphs of an "AddObjects" element to the main part of an unpacked package, and the relationships of
/// their links. Throws Failure; the main part is then as it was.
void appendObjects(const std::filesystem::path& pivotFolder, const std::string& xmlRequest);

}  // namespace folioport::docx
