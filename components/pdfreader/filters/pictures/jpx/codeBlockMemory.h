#pragma once

#include "components/pdfreader/filters/pictures/jpx/Layout.h"

namespace folioport::pdfreader::jpx {

/// Roughly the bytes that the library takes to keep track of the code blocks and packets of one tile. A few bytes of a
/// header can ask for one block to a sample.
double codeBlockMemory(std::string_view codeStream, const Layout& layout);

}  // namespace folioport::pdfreader::jpx
