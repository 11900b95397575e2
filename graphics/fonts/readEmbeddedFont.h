#pragma once

#include <filesystem>
#include <memory>
#include <string_view>

#include "interfaces/drawing/FontFile.h"

namespace folioport::graphics {

/// Reads a font that a package brings along; null for one that can't be read, so that it gets a stand-in. A key with 32
/// hexadecimal digits says that the file's beginning is obfuscated.
std::shared_ptr<const FontFile> readEmbeddedFont(const std::filesystem::path& file, std::string_view key);

}  // namespace folioport::graphics
