#pragma once

#include <string>
#include <string_view>

namespace folioport::pdfreader {

/// A text string, such as a title or the value of a field, as valid UTF-8. It is in PDFDocEncoding, unless it begins
/// with the mark of UTF-16 or UTF-8.
std::string decodeTextString(std::string_view bytes);

}  // namespace folioport::pdfreader
