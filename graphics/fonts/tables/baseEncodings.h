#pragma once

#include "graphics/fonts/files/EncodingNames.h"

namespace folioport::graphics {

/// The encodings that a simple font of a PDF can start from.
enum class BaseEncoding { standard, macRoman, winAnsi, macExpert, symbol, zapfDingbats };

/// "WinAnsiEncoding" shows a bullet for its unused codes; "MacRomanEncoding" has all of Mac OS Roman.
const EncodingNames& glyphNamesOf(BaseEncoding encoding);

}  // namespace folioport::graphics
