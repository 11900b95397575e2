#pragma once

#include "components/rtf/modelNames.h"
#include "document/model/Number.h"

namespace folioport::rtf {

/// The code page of a font's character set. 0 stands for the document's own, 42 for symbols; an unknown set gives 1252.
int CharsetToCodepage(Number charset);

}  // namespace folioport::rtf
