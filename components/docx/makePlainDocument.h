#pragma once

#include <filesystem>

namespace folioport::docx {

/// Whether an unpacked package is a template or has macros. Word opens neither under the name "*.docx".
bool needsOwnExtension(const std::filesystem::path& pivotFolder);

/// Makes such a package a plain document without macros; all else stays as it is.
void makePlainDocument(const std::filesystem::path& pivotFolder);

}  // namespace folioport::docx
