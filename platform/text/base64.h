#pragma once

#include <string>
#include <string_view>

namespace folioport {

bool isBase64Digit(char character);

/// One line, filled up with "=".
std::string encodeBase64(std::string_view bytes);

/// Decodes base64; characters outside its alphabet are skipped, the first "=" ends the data.
std::string decodeBase64(std::string_view text);

}  // namespace folioport
