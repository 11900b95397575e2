#pragma once

#include <filesystem>

namespace folioport::tools {

/// Prints time, size and memory of the roads "pages to PDF" and "pictures to PDF". The files stay in `keep`, if that is
/// given. False when a measurement fails.
bool measurePdfWriting(const std::filesystem::path& keep = {});

}  // namespace folioport::tools
