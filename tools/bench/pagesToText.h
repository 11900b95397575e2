#pragma once

#include <filesystem>

namespace folioport::tools {

/// Prints the time that the DOCX renderer takes for a page of text, beside that of the painter, and its memory for a
/// long document. The pivot folders stay in `keep`, unless that is empty. False when it couldn't be measured.
bool measurePagesToText(const std::filesystem::path& keep);

}  // namespace folioport::tools
