#pragma once

#include <filesystem>

namespace folioport::tools {

/// Prints how time and memory grow with length: books of up to 2,000 pages to PDF, recorded pages, and a scan of 200
/// pages to DOCX. The files stay in `keep`, unless that is empty. False when something has failed.
bool measureLongDocuments(const std::filesystem::path& keep = {});

}  // namespace folioport::tools
