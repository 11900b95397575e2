#pragma once

#include <filesystem>
#include <optional>
#include <string_view>

#include "graphics/fonts/findFont.h"

namespace folioport::codec {
struct CodecKeys;
}

namespace folioport::pdfreader {

/// The URW face of one of the 14 standard fonts, by its exact name ("Times-Bold"); nothing for any other name.
std::optional<graphics::Font> findStandardFace(std::string_view name);

/// For an installation that brings enciphered standard fonts of its own: writes the font of such a container. False,
/// and no file, when it holds none.
bool extractBuiltInFont(std::string_view container, const codec::CodecKeys& keys, const std::filesystem::path& file);

}  // namespace folioport::pdfreader
