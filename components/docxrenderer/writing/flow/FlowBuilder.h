#pragma once

#include <optional>
#include <string>

#include "components/docxrenderer/structure/PageStructure.h"
#include "components/docxrenderer/writing/DocumentBuilder.h"
#include "components/docxrenderer/writing/Writers.h"
#include "components/docxrenderer/writing/tableOf.h"

namespace folioport::docxrenderer {

/// Writes the content of pages alone, in one section; a paragraph may go on across columns and pages.
class FlowBuilder final : public DocumentBuilder {
public:
    explicit FlowBuilder(const std::filesystem::path& folder);

    void add(const DrawnPage& page, const PageContent& content) override;
    void finish(const document::RtfInformation& information) override;

private:
    /// The last paragraph of a column, which the next column may continue.
    struct Open {
        document::RtfParagraph paragraph;
        std::string lastLine;
        double size = 0;
        double room = 0;  // after its last line
        int pagesPassed = 0;
    };

    void addColumn(const Column& column);
    bool continuesOpen(const Paragraph& paragraph) const;
    void addTo(document::TextItemContainer& items, const Block& block, Setting setting);
    CellContent cellOf(bool holdsTexts, const Cell& cell, const Column& content);
    void flush();
    void write(document::TextItem item);

    Writers writers_;
    document::RtfSectionProperty section_;
    bool hasSection_ = false;
    bool endsWithTable_ = false;
    const DrawnPage* page_ = nullptr;
    std::optional<Open> open_;
    document::TextItemContainer following_;  // what comes after the open paragraph
};

}  // namespace folioport::docxrenderer
