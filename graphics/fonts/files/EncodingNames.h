#pragma once

#include <array>
#include <string_view>

namespace folioport::graphics {

/// The glyph name of each one-byte code; empty for a code that has none.
using EncodingNames = std::array<std::string_view, 256>;

}  // namespace folioport::graphics
