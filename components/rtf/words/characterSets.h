#pragma once

#include "components/rtf/model/Number.h"

namespace folioport {

/// The code page of a font's character set. 0 stands for the document's own, 42 for symbols; an unknown set gives 1252.
int CharsetToCodepage(Number charset);

}  // namespace folioport
