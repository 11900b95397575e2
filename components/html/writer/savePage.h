#pragma once

#include <cstdint>
#include <filesystem>
#include <functional>

#include "interfaces/IOfficeHtmlFile.h"

namespace folioport::html::writer {

/// Gets values up to 1,000,000 that never fall, and may throw to end the work.
using SaveProgress = std::function<void(std::int32_t)>;

/// Each writes the document of a pivot folder, and throws Failure. The pictures of a page or chapter go into the folder
/// "NAME_files" beside it.
void savePage(const std::filesystem::path& file, const std::filesystem::path& pivotFolder,
              const SaveProgress& progress);
BookDetails saveChapter(const std::filesystem::path& file, const std::filesystem::path& pivotFolder,
                        const SaveProgress& progress);
/// The page and its pictures as one MHT file.
void saveArchive(const std::filesystem::path& file, const std::filesystem::path& pivotFolder,
                 const SaveProgress& progress);

}  // namespace folioport::html::writer
