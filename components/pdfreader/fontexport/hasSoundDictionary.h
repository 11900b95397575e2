#pragma once

namespace folioport::pdfreader {

class GrFont;

/// Whether the font's dictionary is complete and in order, so that a descriptor file can say all that matters of it.
bool hasSoundDictionary(const GrFont& font);

}  // namespace folioport::pdfreader
