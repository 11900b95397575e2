#pragma once

#include "components/pdfreader/objects/PdfObject.h"

namespace folioport::pdfreader {

/// Some Chinese programs write GBK text in a simple font that has nothing but a Chinese name and half an em for each
/// byte. This answers the dictionary of the composite font that they mean; null for any other font.
PdfObject disguisedChineseFont(const PdfObject& font);

}  // namespace folioport::pdfreader
