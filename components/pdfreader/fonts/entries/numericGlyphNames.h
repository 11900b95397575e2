#pragma once

#include <string_view>

namespace folioport::pdfreader {

/// Whether a name such as "G4A" can only be read in hexadecimal digits.
bool looksHexadecimal(std::string_view name);

/// The character that a name such as "G41" or "a72" counts up to, 255 at most; 0 for any other name.
char32_t numberInGlyphName(std::string_view name, bool hexadecimal);

}  // namespace folioport::pdfreader
