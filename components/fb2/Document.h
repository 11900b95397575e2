#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "components/common/Bookmarks.h"
#include "components/common/formats/TableGrid.h"
#include "components/fb2/DocumentRels.h"
#include "components/fb2/Paragraph.h"
#include "components/fb2/Pictures.h"
#include "document/model/text/TextDirections.h"
#include "platform/files/BufferedFileWriter.h"

namespace folioport::fb2 {

/// The style of the paragraphs inside a book's element.
std::string_view styleFor(std::string_view context);

/// Writes the content of the main part. Everything given goes to its end, headings to the table of contents as well.
class Document {
public:
    /// Most of the book's text runs from right to left, or not.
    Document(DocumentRels& relationships, bool isRightToLeft)
        : relationships_(relationships), isRightToLeft_(isRightToLeft) {}

    /// `context` is the name of the element that the paragraph stands in.
    void AddParagraph(const Paragraph& paragraph, std::string_view context);
    void addPicture(const Picture& picture);
    void AddEmptyLine();
    /// The table of contents comes here, if the book has headings, and what follows begins a page. Only the first call
    /// counts.
    void AddContentsMarker();

    /// Links to `id` lead to the next paragraph. False for no id, or one that was used before.
    bool addTarget(std::string_view id);
    /// Whether no paragraph has come since the last target.
    bool hasWaitingTargets() const { return !targets_.empty(); }

    using Merge = common::TableGrid::Merge;
    void beginTable(int columns);
    void beginRow();
    void beginCell(int columns, Merge merge);
    void endCell();
    void endRow();
    void endTable();

    void write(BufferedFileWriter& part) const;

private:
    using Directions = document::TextDirections;

    void addEntry(const Paragraph& heading, const Directions& directions, std::string_view style,
                  const std::string& bookmark);
    void writeRuns(std::string& xml, const Paragraph& paragraph, const Directions& directions, bool isEntry);
    void writeLinkBegin(std::string& xml, std::string_view address);
    void writeDrawing(std::string& xml, const Picture& picture);
    void writeBookmark(std::string_view name, int number);
    void beginParagraph(std::string_view style, std::string_view properties);
    void endParagraph();

    DocumentRels& relationships_;
    bool isRightToLeft_;
    common::Bookmarks bookmarks_;
    std::vector<std::string_view> targets_;  // ids that wait for a paragraph
    std::string body_;
    std::string entries_;  // of the table of contents
    std::optional<std::size_t> contentsPlace_;
    std::optional<std::size_t> breakPlace_;  // among the properties of the first paragraph after the contents
    int bookmarkNumber_ = 0;
    int drawingNumber_ = 0;
};

}  // namespace folioport::fb2
