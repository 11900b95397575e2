#pragma once

#include <cstdint>
#include <filesystem>
#include <functional>
#include <vector>

#include "interfaces/IOfficeHtmlFile.h"

// Each writes one pivot folder. `progress` hears of values up to 1,000,000, and may throw to stop the work.
namespace folioport::html {

using ReadingProgress = std::function<void(std::int32_t)>;

void readPage(const std::filesystem::path& file, const std::filesystem::path& pivotFolder,
              const ReadingProgress& progress);

/// Reads an MHT file.
void readArchive(const std::filesystem::path& file, const std::filesystem::path& pivotFolder,
                 const ReadingProgress& progress);

/// Each item is an equal share of the progress. Throws Failure (errorUnexpected) when the book holds none of them.
void readBook(const std::filesystem::path& bookFolder, const std::vector<BookItem>& items, const BookDetails& details,
              const std::filesystem::path& pivotFolder, const ReadingProgress& progress);

}  // namespace folioport::html
