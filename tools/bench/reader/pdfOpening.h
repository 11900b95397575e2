#pragma once

#include <filesystem>

namespace folioport::tools {

/// Measures the lower half of the PDF reader with made files, and with the PDF files in `documents` unless that is
/// empty. False when a measurement fails.
bool measurePdfOpening(const std::filesystem::path& documents);

}  // namespace folioport::tools
