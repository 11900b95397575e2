#pragma once

#include <string>
#include <string_view>

namespace folioport {

/// Decodes base64; characters outside its alphabet are skipped, the first "=" ends the data.
std::string decodeBase64(std::string_view text);

}  // namespace folioport
