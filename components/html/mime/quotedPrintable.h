#pragma once

#include <string>
#include <string_view>

namespace folioport::html {

/// Lines of at most 76 characters. Line breaks are encoded too, so the bytes come back as they were.
std::string encodeQuotedPrintable(std::string_view bytes);

/// A "=" that begins neither a byte nor a soft line break stays.
std::string decodeQuotedPrintable(std::string_view text);

}  // namespace folioport::html
