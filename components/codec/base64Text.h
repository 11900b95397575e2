#pragma once

#include <string>
#include <string_view>

namespace folioport::codec {

/// Lines of 76 characters; CR LF follows each that is full without "=".
std::string writeBase64Text(std::string_view bytes);

/// Skips all that is no digit, "=" too. A NUL between two groups of digits ends the text.
std::string readBase64Text(std::string_view text);

}  // namespace folioport::codec
