#include "components/epub/writing/ChapterWriter.h"

#include <numeric>

#include "components/common/rebuildPivot.h"
#include "components/epub/HtmlComponent.h"
#include "components/epub/writing/detailsOfPivot.h"
#include "interfaces/IKwDocxRenderer.h"
#include "platform/files/TemporaryFolder.h"
#include "platform/object/Failure.h"

namespace folioport::epub {

BookDetails ChapterWriter::writePivot(const std::filesystem::path& pivotFolder) {
    report_(wholeProgress / 2);
    return writeChapter(pivotFolder, [&](std::int32_t progress) { report_((wholeProgress + progress) / 2); });
}

BookDetails ChapterWriter::writePages(IKwDocumentRenderer& pages, bool chapterForEachPage,
                                      const std::filesystem::path& pivotFolder) {
    if (pages.PagesCount() <= 0) throw Failure(errorNothingToSave, "there is no page to save");
    const BookDetails toldByPages =
        chapterForEachPage ? writeEachPage(pages, pivotFolder) : writeAllPages(pages, pivotFolder);
    return detailsOfPivot(pivotFolder).value_or(toldByPages);
}

BookDetails ChapterWriter::writeEachPage(IKwDocumentRenderer& pages, const std::filesystem::path& pivotFolder) {
    const Report unheard = [](std::int32_t) {};
    const std::int32_t count = pages.PagesCount();
    BookDetails details;
    for (std::int32_t page = 0; page < count; ++page) {
        const auto rebuilt = TemporaryFolder::beside(pivotFolder);
        common::rebuildPivot(pages, {page}, rebuilt.path(), IKwDocxRenderer::flowingText, unheard, stop_);
        details = writeChapter(rebuilt.path(), unheard);
        report_(static_cast<std::int32_t>(std::int64_t{page + 1} * wholeProgress / count));
    }
    return details;
}

BookDetails ChapterWriter::writeAllPages(IKwDocumentRenderer& pages, const std::filesystem::path& pivotFolder) {
    std::vector<std::int32_t> all(pages.PagesCount());
    std::iota(all.begin(), all.end(), 0);
    const auto rebuilt = TemporaryFolder::beside(pivotFolder);
    common::rebuildPivot(
        pages, all, rebuilt.path(), IKwDocxRenderer::flowingText, [&](std::int32_t progress) { report_(progress / 2); },
        stop_);
    return writePivot(rebuilt.path());
}

BookDetails ChapterWriter::writeChapter(const std::filesystem::path& pivotFolder, const Report& report) {
    const std::filesystem::path file = package_.nextChapterFile();
    BookDetails details = HtmlComponent(report).saveChapter(file, pivotFolder);
    package_.AddChapter(file, details.fontFamilies);
    return details;
}

}  // namespace folioport::epub
