#pragma once

#include <filesystem>
#include <string>
#include <vector>

#include "interfaces/IKwOfficeFileTemplate.h"

namespace folioport {

/// What a book says about itself; a text that it lacks is empty.
struct BookDetails {
    std::string title;
    std::string author;
    std::string language;                   // a tag, as "de-AT"
    std::vector<std::string> fontFamilies;  // that a chapter's text is set in, each once
};

/// One file of a book's reading order: a page or a picture.
struct BookItem {
    std::string href;            // as the book names it
    std::filesystem::path file;  // inside the book's folder; empty when the book doesn't hold it
};

/// The component for web pages and their archives (class COfficeHtmlFile), and what the EPUB component needs of it.
class IOfficeHtmlFile : public virtual IKwOfficeFileTemplate {
public:
    /// Makes one pivot folder of all items, each from a new page and an equal share of the progress. They read nothing
    /// outside `bookFolder`, and links between them lead to bookmarks.
    virtual HRESULT LoadBook(const std::filesystem::path& bookFolder, const std::vector<BookItem>& items,
                             const BookDetails& details, const std::filesystem::path& pivotFolder) = 0;
    /// As SaveToFile, but writes valid XHTML 1.1 without a width of its own, and fills `details` from the document.
    virtual HRESULT SaveChapter(const std::filesystem::path& chapterFile, const std::filesystem::path& pivotFolder,
                                BookDetails& details) = 0;
};

}  // namespace folioport
