#pragma once

#include <cstdint>

namespace folioport {

/// The code page of a font's character set. 0 stands for the document's own, 42 for symbols; an unknown set gives 1252.
int codePageOfCharacterSet(std::int64_t characterSet);

}  // namespace folioport
