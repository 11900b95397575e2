#pragma once

#include <filesystem>
#include <optional>

#include "interfaces/IOfficeHtmlFile.h"

namespace folioport::epub {

/// Title, author and language of the document in a pivot folder, which its pages no longer know; nothing where the
/// folder holds no document.
std::optional<BookDetails> detailsOfPivot(const std::filesystem::path& pivotFolder);

}  // namespace folioport::epub
