#pragma once

#include <filesystem>

namespace folioport::tools {

/// Draws all pages of some well-known PDFs below `documents` into a taker that does nothing, beside mutool's text.
/// False when one couldn't be measured.
bool measurePdfText(const std::filesystem::path& documents);

}  // namespace folioport::tools
