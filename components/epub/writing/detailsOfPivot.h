#pragma once

#include <filesystem>

#include "interfaces/IOfficeHtmlFile.h"

namespace folioport::epub {

/// Title, author and language of the document in a pivot folder, which its pages no longer know; none of them where the
/// folder holds no document.
BookDetails detailsOfPivot(const std::filesystem::path& pivotFolder);

}  // namespace folioport::epub
