#pragma once

#include <filesystem>
#include <string>

#include "components/html/reader/BodySections.h"
#include "components/html/reader/Reading.h"
#include "components/html/reader/flow/Flow.h"
#include "components/html/reader/readPage.h"
#include "components/html/tree/PageTree.h"

namespace folioport::html {

/// Makes one pivot folder of a page, or of the items of a book, each of which begins a sheet of paper.
class HtmlReader {
public:
    /// `checkpoint` is called often, and may throw to stop the work. The paper of a page that asks for none may lie on
    /// its side.
    HtmlReader(const std::filesystem::path& pivotFolder, const std::function<void()>& checkpoint,
               bool isPaperTurned = false);

    /// Makes the document a book: links between its items lead to bookmarks, and its pages say nothing about the whole.
    void beginBook(const BookDetails& details, const std::vector<std::string>& itemNames);

    /// `name` is the one that `files` have for it.
    void addPage(const PageTree& page, const std::string& name, const Resources& files,
                 const ReadingProgress& progress);
    /// One that we can't read leaves `alternativeText`.
    void addPicture(const std::string& name, const Resources& files, std::string_view alternativeText);
    void addNotice(std::string_view text);
    void finish();

private:
    void usePaper(const std::string& pageName);
    void turnPaperForTable();
    void fitBodyTo(const document::RtfSectionProperty& paper);
    void addItem(document::TextItem item);
    void readInformation(pugi::xml_node root);
    void readPageColor(pugi::xml_node root);
    std::optional<Color> colorBehindText();
    std::optional<Color> colorBehind(pugi::xml_node element);

    document::RtfDocument document_;
    Reading reading_;
    document::OOXWriter writer_;
    BodySections sections_;
    Flow body_;
    const bool isPaperTurned_;
    const ComputedStyle* page_;       // says what the paper is like
    bool isNextItemTooWide_ = false;  // a table, which has turned paper
};

}  // namespace folioport::html
