#pragma once

#include <filesystem>
#include <optional>
#include <string>

namespace folioport::html::writer {

/// A WMF or EMF file as a PNG file that is sharp at the given size in pixels; nothing for a damaged one. Throws Failure
/// when there is no painter.
std::optional<std::string> paintMetafile(const std::filesystem::path& file, double width, double height);

}  // namespace folioport::html::writer
