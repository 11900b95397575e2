#pragma once

#include <string_view>

// What ends a name, a number or an operator of a PDF file.

namespace folioport::pdf {

inline constexpr std::string_view whiteSpace("\0\t\n\f\r ", 6);
inline constexpr std::string_view delimiters = "%()/<>[]{}";

}  // namespace folioport::pdf
