#pragma once

#include "components/html/reader/HtmlReader.h"

namespace folioport::html {

/// Writes the items of an unpacked book as one pivot folder; each is an equal share of the progress. Throws Failure
/// (errorUnexpected) when the book holds none of them.
void readBook(const std::filesystem::path& bookFolder, const std::vector<BookItem>& items, const BookDetails& details,
              const std::filesystem::path& pivotFolder, const HtmlReader::Progress& progress);

}  // namespace folioport::html
