#pragma once

#include <array>
#include <string_view>

namespace folioport::graphics {

/// The character of each one-byte code. Codes below 32 stand for themselves, an unused code is 0.
using Encoding = std::array<char16_t, 256>;

extern const Encoding standardEncoding;
extern const Encoding winAnsiEncoding;
extern const Encoding macRomanEncoding;
extern const Encoding macExpertEncoding;
extern const Encoding symbolEncoding;
extern const Encoding zapfDingbatsEncoding;

/// "ISO8859-2" to "ISO8859-16", "CP1250" to "CP1258" or "KOI8-R"; null for any other name.
const Encoding* findCodePage(std::string_view name);

}  // namespace folioport::graphics
