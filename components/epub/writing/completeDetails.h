#pragma once

#include <filesystem>

#include "interfaces/IOfficeHtmlFile.h"

namespace folioport::epub {

/// The name of the book's file, "Unknown" and the user's language stand in for what the document lacks.
BookDetails completeDetails(BookDetails details, const std::filesystem::path& bookFile);

}  // namespace folioport::epub
