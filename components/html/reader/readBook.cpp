/*
 * Writes the items of an unpacked book, in their order, through one HtmlReader. The names of all
 * items that have a file are collected first, because beginBook takes them before any page is
 * read. readItem then adds a page, a picture or a notice for each item, and finish comes after the
 * last one.
 */
#include "components/html/reader/readBook.h"

#include "components/html/tree/BookResources.h"
#include "graphics/pictures/PictureInfo.h"
#include "interfaces/ProgressListener.h"
#include "platform/files/files.h"
#include "platform/object/Failure.h"

namespace folioport::html {

namespace {

/// A picture that we can't read has the same trace as one that is missing.
void readItem(HtmlReader& reader, const BookItem& item, BookResources& book, const HtmlReader::Progress& progress) {
    const std::string notice = "[missing: " + item.href + ']';
    if (item.file.empty()) return reader.addNotice(notice);
    const std::string name = book.nameOf(item.file);
    const std::string bytes = readFile(item.file);
    const bool isWebP = bytes.starts_with("RIFF");
    if (isWebP || graphics::pictureFormat(bytes)) {
        if (!reader.addPicture(name, book)) reader.addNotice(notice);
        return;
    }
    reader.addPage(PageTree(bytes, {.isXhtml = true}), name, book, progress);
}

}  // namespace

void readBook(const std::filesystem::path& bookFolder, const std::vector<BookItem>& items, const BookDetails& details,
              const std::filesystem::path& pivotFolder, const HtmlReader::Progress& progress) {
    BookResources book(bookFolder);
    std::unordered_set<std::string> names;
    for (const BookItem& item : items) {
        if (!item.file.empty()) names.insert(book.nameOf(item.file));
    }
    // Comes before the reader is made, so a book without files fails before anything is begun in
    // the pivot folder.
    if (names.empty()) throw Failure(errorUnexpected, "the book has no item to read");

    HtmlReader reader(pivotFolder);
    reader.beginBook(details, std::move(names));
    for (std::int64_t index = 0; index < std::ssize(items); ++index) {
        const auto report = [&](std::int32_t ofItem) {
            // With 4 items, the third (index 2) at half of its own progress gives (2 + 0.5) / 4,
            // or 62.5 % of the whole.
            progress((index * wholeProgress + ofItem) / std::ssize(items));
        };
        report(0);
        readItem(reader, items[index], book, report);
    }
    reader.finish();
}

}  // namespace folioport::html
