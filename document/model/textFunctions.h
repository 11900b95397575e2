#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "document/model/Number.h"

namespace folioport::document {

/// The number at the start of a text, behind blanks; unset when there is none. The base is 8, 10 or 16.
Number StringToInt(std::string_view text, int base = 10);
/// Six hexadecimal digits, with "#" or "0x" before them or not, as red + 256 × green + 65536 × blue. Missing digits are
/// zeros at the front, and so are characters that are none.
std::uint32_t ParseHexColor(std::string_view text);

}  // namespace folioport::document
