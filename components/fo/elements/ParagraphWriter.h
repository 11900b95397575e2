#pragma once

#include <optional>

#include "components/fo/elements/RunWriter.h"
#include "document/model/fields/FieldWalk.h"

namespace folioport::fo {

/// Writes the paragraphs of one story as blocks, with their labels and what their fields show. A block begins with the
/// first thing that can be seen, and a hidden mark doesn't end it.
class ParagraphWriter final : private document::FieldVisitor {
public:
    explicit ParagraphWriter(Writing& writing) : writing_(writing), runs_(writing), fields_(*this) {}

    /// For the block that is open, or else the next.
    void addAnchor(std::string_view name);
    /// The mark of a story's last paragraph can't be hidden.
    void write(const document::RtfParagraph& paragraph, bool isLast);
    void endBlock();

private:
    /// A field that the layout computes, while its stored result passes.
    struct PageField {
        std::string tag, destination;
        CharFormat format;
        std::string stored;
        int innerFields = 0;
    };

    void item(const document::ParagraphItem& item, const document::HyperlinkInstruction* link) override;
    bool showsStoredResult(const document::FieldInstruction& field, const document::HyperlinkInstruction* link,
                           const CharFormat& format) override;
    void endResult() override;
    void endParagraph(const document::RtfParagraph& mark) override;
    void table(const document::RtfTable& table, const document::HyperlinkInstruction* link) override;

    void beginBlock();
    void writeLabel();
    void writePageField();

    Writing& writing_;
    RunWriter runs_;
    document::FieldWalk fields_;
    const document::RtfParagraph* paragraph_ = nullptr;  // while it is written
    bool isOpen_ = false;
    std::string waitingAnchors_;
    std::optional<PageField> pageField_;
};

}  // namespace folioport::fo
