#pragma once

#include <filesystem>
#include <string_view>

namespace folioport::codec {
struct CodecKeys;
}

namespace folioport::pdfreader {

/// For an installation that brings enciphered standard fonts of its own: writes the font of such a container. False,
/// and no file, when it holds none. It stands apart, since nothing else in the reader needs the codec and libcrypto.
bool extractBuiltInFont(std::string_view container, const codec::CodecKeys& keys, const std::filesystem::path& file);

}  // namespace folioport::pdfreader
