#pragma once

#include <optional>
#include <string>

#include "components/html/writer/MarkupPieces.h"
#include "components/html/writer/TextLanguage.h"
#include "components/html/writer/text/StoryWriter.h"
#include "document/model/seen/SeenWalk.h"
#include "interfaces/IOfficeHtmlFile.h"

namespace folioport::html::writer {

/// Makes the markup of a page, or of a book's chapter, from what is seen of a document.
class PageWriter : public document::SeenVisitor {
public:
    enum class Form { page, chapter };

    PageWriter(const document::RtfDocument& document, PagePictures& pictures, Form form)
        : document_(document), pictures_(pictures), form_(form) {}

    void begin(const document::RtfSectionProperty& firstSection) override;
    void header(const document::SeenStory& story) override;
    void block(const document::SeenBlock& block) override;
    void newPage() override { story_->breakPage(); }
    void note(int number, const document::SeenStory& story) override;
    void footer(const document::SeenStory& story) override;

    /// Ends the page. `name` stands for a title that the document lacks.
    void finish(std::string_view name);
    /// Gives the whole file piece by piece.
    void writeTo(const std::function<void(std::string_view)>& sink) const;
    BookDetails details() const;

private:
    void writeDivision(std::string_view className, const document::SeenStory& story);
    void endNotes();
    /// The body's markup as it will be, but for the styles that its elements share.
    void forEachPiece(const std::function<void(std::string_view piece)>& use) const;
    std::optional<document::RtfColor> ground() const;
    std::string opening(std::string_view name) const;
    std::string frameRules() const;

    const document::RtfDocument& document_;
    PagePictures& pictures_;
    Form form_;
    std::optional<Writing> writing_;  // from the beginning on, as the body's story
    std::optional<StoryWriter> story_;
    bool isInNotes_ = false;
    TextLanguage language_;
    std::string head_;
    MarkupPieces body_;
};

}  // namespace folioport::html::writer
