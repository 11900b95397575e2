#pragma once

#include <filesystem>
#include <string>
#include <string_view>

namespace folioport::graphics {

/// Whether a file that begins so is a compressed metafile (.emz, .wmz).
bool isCompressedMetafile(std::string_view start);

/// The bytes of a picture's file, and for a compressed metafile those of the metafile: none when it is damaged, or
/// would take more than 100 MB. Throws Failure (errorFileAccess).
std::string readPictureFile(const std::filesystem::path& file);

}  // namespace folioport::graphics
