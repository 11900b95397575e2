#pragma once

#include <cstdint>

namespace folioport {

/// The code page of a font's character set. 0 stands for the document's own, also of an unknown set; 42 for symbols.
int codePageOfCharacterSet(std::int64_t characterSet);

}  // namespace folioport
