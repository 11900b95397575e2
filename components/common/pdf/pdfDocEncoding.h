#pragma once

#include <optional>
#include <string>
#include <string_view>

// PDFDocEncoding is the one-byte encoding of the texts in a PDF file that don't stand on pages.

namespace folioport::pdf {

/// Nothing when the encoding lacks one of the characters.
std::optional<std::string> toPdfDocEncoding(std::string_view utf8);

/// Bytes without a meaning become U+FFFD.
std::string fromPdfDocEncoding(std::string_view bytes);

}  // namespace folioport::pdf
