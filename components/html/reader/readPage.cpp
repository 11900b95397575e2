/*
 * Makes a pivot folder from a single page, a web archive or an unpacked book. The first two are
 * parsed once into a PageTree and go through makePivotOf, which can fill a second document on
 * turned paper; a book goes straight to makePivot and has one try. makePivot owns the HtmlReader,
 * runs the given fill and finishes the document, or removes what was written and passes the
 * exception on.
 */
#include "components/html/reader/readPage.h"

#include "components/html/mime/MessageResources.h"
#include "components/html/reader/HtmlReader.h"
#include "components/html/reader/tables/makeTable.h"
#include "components/html/tree/resources/BookResources.h"
#include "components/html/tree/resources/FolderResources.h"
#include "graphics/pictures/PictureInfo.h"
#include "interfaces/ProgressListener.h"
#include "platform/files/files.h"
#include "platform/object/Failure.h"

namespace folioport::html {

namespace {

// The checkpoint keeps a reference to the progress function, so the hints must not outlive it. In
// a book, 0 stands for the start of the current item and not of the whole.
PageHints askingHints(const ReadingProgress& progress, PageHints hints = {}) {
    hints.checkpoint = [&progress] { progress(0); };
    return hints;
}

void readItem(HtmlReader& reader, const BookItem& item, const BookResources& book, const ReadingProgress& progress) {
    if (item.file.empty()) return reader.addNotice("[missing: " + item.href + ']');
    const std::string name = book.nameOf(item.file);
    std::string bytes = readFile(item.file);
    const bool isWebP = bytes.starts_with("RIFF");
    if (isWebP || graphics::pictureFormat(bytes)) return reader.addPicture(name, book, "[picture: " + item.href + ']');
    // The bytes are moved away here, so the tests for a picture have to come before.
    reader.addPage(PageTree(std::move(bytes), askingHints(progress, {.isXhtml = true})), name, book, progress);
}

/// A failure or a cancel on the way leaves no beginning of a document.
void makePivot(const std::filesystem::path& folder, const ReadingProgress& progress,
               const std::function<void(HtmlReader&)>& fill, bool isPaperTurned = false) {
    try {
        HtmlReader reader(
            folder, [&] { progress(0); }, isPaperTurned);
        fill(reader);
        progress(wholeProgress);
        // Follows the last report, so an exception from that call still leaves the document
        // unfinished and gets it removed.
        reader.finish();
    } catch (...) {
        // The reader is already destroyed when this runs, as it belongs to the try block. With an
        // empty folder the path would be just "word", in the current directory, hence the
        // condition.
        if (!folder.empty()) RemoveFileOrFolder(folder / "word");
        throw;
    }
}

void makePivotOf(const PageTree& page, const std::string& name, const Resources& files,
                 const std::filesystem::path& folder, const ReadingProgress& progress) {
    if (page.root().child("frameset")) throw Failure(errorFileFormat, "the page only shows other pages in frames");
    const auto fill = [&](HtmlReader& reader) { reader.addPage(page, name, files, progress); };
    try {
        makePivot(folder, progress, fill);
    } catch (const PaperTooNarrow&) {
        // Starts over with a new reader and the same parsed page, after makePivot has removed the
        // first attempt. If the paper is still too narrow, the exception goes to the caller.
        makePivot(folder, progress, fill, true);
    }
}

}  // namespace

void readPage(const std::filesystem::path& file, const std::filesystem::path& pivotFolder,
              const ReadingProgress& progress) {
    const PageTree page(readFile(file), askingHints(progress));
    const FolderResources folder(file);
    makePivotOf(page, folder.pageName(), folder, pivotFolder, progress);
}

void readArchive(const std::filesystem::path& file, const std::filesystem::path& pivotFolder,
                 const ReadingProgress& progress) {
    const MessageResources parts(readFile(file));
    Resource part = parts.page();
    // The part names its own charset, which goes along as a hint; a page from a plain file is
    // parsed without one.
    const PageTree page(std::move(part.bytes), askingHints(progress, {.charset = part.charset}));
    makePivotOf(page, parts.pageName(), parts, pivotFolder, progress);
}

void readBook(const std::filesystem::path& bookFolder, const std::vector<BookItem>& items, const BookDetails& details,
              const std::filesystem::path& pivotFolder, const ReadingProgress& progress) {
    const BookResources book(bookFolder);
    std::vector<std::string> names;
    for (const BookItem& item : items) {
        if (!item.file.empty()) names.push_back(book.nameOf(item.file));
    }
    // Thrown outside makePivot, so nothing in the pivot folder is removed for a book without
    // files.
    if (names.empty()) throw Failure(errorUnexpected, "the book has no item to read");

    makePivot(pivotFolder, progress, [&](HtmlReader& reader) {
        reader.beginBook(details, names);
        for (std::int64_t index = 0; index < std::ssize(items); ++index) {
            const auto report = [&](std::int32_t ofItem) {
                // With 5 items, the second (index 1) at half of its own progress gives (1 + 0.5) /
                // 5, or 30 % of the whole.
                progress((index * wholeProgress + ofItem) / std::ssize(items));
            };
            // Items that are missing or pictures report nothing themselves, so this moves the
            // progress on for them too.
            report(0);
            readItem(reader, items[index], book, report);
        }
    });
}

}  // namespace folioport::html
