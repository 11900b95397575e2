#pragma once

#include <string>

namespace folioport::pdfreader {

class GrFont;

/// The "PDF-resources" XML from which the PDF writer makes a font's dictionary again. That must be sound. Throws
/// Failure for a stream that is too large.
std::string descriptorText(const GrFont& font, bool isEmbedded);

}  // namespace folioport::pdfreader
