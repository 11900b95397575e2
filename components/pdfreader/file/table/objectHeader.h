#pragma once

#include "components/pdfreader/objects/PdfObject.h"

namespace folioport::pdfreader {

/// Takes "12 0 obj"; nothing when something else stands there.
std::optional<PdfRef> readObjectHeader(Stream& bytes);

}  // namespace folioport::pdfreader
