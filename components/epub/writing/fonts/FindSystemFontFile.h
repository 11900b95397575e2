#pragma once

#include <filesystem>
#include <optional>
#include <string_view>

namespace folioport::epub {

struct SystemFontFile {
    std::filesystem::path path;
    bool bold;
    bool italic;
};

/// The face of an installed family that is nearest to the style. Nothing for a stand-in, and for what no reading
/// program takes: a collection of fonts, or a Type 1 font.
std::optional<SystemFontFile> FindSystemFontFile(std::string_view family, bool bold, bool italic);

}  // namespace folioport::epub
