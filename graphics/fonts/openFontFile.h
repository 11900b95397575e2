#pragma once

#include <cstdint>
#include <filesystem>
#include <memory>

#include "interfaces/drawing/FontFile.h"

namespace folioport::graphics {

/// Maps a font file. While a face is in use, it is always the same pointer. Throws Failure: errorFileAccess, or
/// errorFileFormat for a file without that face or without outlines. Any thread may call it.
std::shared_ptr<const FontFile> openFontFile(const std::filesystem::path& path, std::int32_t faceIndex = 0);

}  // namespace folioport::graphics
