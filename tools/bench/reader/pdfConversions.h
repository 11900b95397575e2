#pragma once

#include <filesystem>

namespace folioport::tools {

/// Converts some well-known PDFs below `documents` to PNG and to PDF beside mutool, and long files made of one of them.
/// Those that aren't there are left out. False when one couldn't be measured.
bool measurePdfConversions(const std::filesystem::path& documents);

}  // namespace folioport::tools
