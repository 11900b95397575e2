#pragma once

#include <filesystem>
#include <functional>
#include <memory>

#include "document/model/RtfDocument.h"

namespace folioport::document {

/// Writes a document as a pivot folder (an unpacked DOCX). The body goes to word/document.xml item by item; notes,
/// headers, pictures and objects are written where they occur. All failures are thrown, with a text that names the
/// file.
///
/// Records are complete; where a paragraph or run names a style, the file holds what differs from it. Fonts, colours,
/// lists and styles may be added to the document up to their first use, a style's base before the style; the separators
/// of notes come before the first note. A document is written by one writer only.
class OOXWriter final : public ItemReceiver {
public:
    /// The folder must exist; `document` must outlive the writer. `checkpoint` is called after each row of a table, and
    /// may throw to end the work.
    OOXWriter(const RtfDocument& document, const std::filesystem::path& pivotFolder,
              std::function<void()> checkpoint = {});
    ~OOXWriter();

    void item(TextItem item) override;
    /// Adds text and special characters to the last item, which was a paragraph: for one that is too long to be held.
    void continueParagraph(const std::vector<ParagraphItem>& items);
    void endSection(RtfSectionProperty section) override;
    /// Writes what is left of the body and all other parts. Without this call the folder is no package.
    void finish();

private:
    class Body;
    std::unique_ptr<Body> body_;
};

}  // namespace folioport::document
