#pragma once

#include <cstdint>
#include <filesystem>
#include <functional>
#include <stop_token>

#include "components/epub/writing/EpubPackage.h"
#include "interfaces/IKwDocumentRenderer.h"

namespace folioport::epub {

/// Adds a document to a package as its chapters, and answers what the document says about itself. Throws Failure, or
/// Cancelled after a stop and when `report` does.
class ChapterWriter {
public:
    using Report = std::function<void(std::int32_t progress)>;

    ChapterWriter(EpubPackage& package, Report report, std::stop_token stop)
        : package_(package), report_(std::move(report)), stop_(std::move(stop)) {}

    /// One chapter, as the second half of the progress.
    BookDetails writePivot(const std::filesystem::path& pivotFolder);
    /// The pages become text again. `pivotFolder` may hold the document that they were made of, and stays as it is.
    BookDetails writePages(IKwDocumentRenderer& pages, bool chapterForEachPage,
                           const std::filesystem::path& pivotFolder);

private:
    BookDetails writeEachPage(IKwDocumentRenderer& pages, const std::filesystem::path& pivotFolder);
    BookDetails writeAllPages(IKwDocumentRenderer& pages, const std::filesystem::path& pivotFolder);
    BookDetails writeChapter(const std::filesystem::path& pivotFolder, const Report& report);

    EpubPackage& package_;
    Report report_;
    std::stop_token stop_;
};

}  // namespace folioport::epub
