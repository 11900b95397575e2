#pragma once

#include <cstdint>
#include <span>
#include <string_view>
#include <vector>

#include "graphics/fonts/files/EncodingNames.h"

namespace folioport::graphics {

/// The 391 strings that a CFF font has without storing them.
std::span<const std::string_view> cffStandardStrings();

/// The values of the offset that stand for a charset or an encoding which isn't stored.
enum CffPredefined { cffStandard, cffExpert, cffExpertSubset };

/// The number of each glyph's name.
std::vector<std::uint16_t> predefinedCffCharset(CffPredefined kind);

const EncodingNames& standardEncodingNames();
const EncodingNames& expertEncodingNames();

}  // namespace folioport::graphics
