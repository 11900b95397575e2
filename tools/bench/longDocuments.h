#pragma once

#include <filesystem>

namespace folioport::tools {

/// Prints how time and memory grow with length, for books of up to 2,000 pages on their way to PDF, and the room that a
/// recorded page takes. The files stay in `keep`, unless that is empty. False when something has failed.
bool measureLongDocuments(const std::filesystem::path& keep = {});

}  // namespace folioport::tools
