#pragma once

#include <memory>
#include <string_view>

#include "document/docxwriter/package/Part.h"
#include "document/model/text/RtfParagraph.h"
#include "document/model/text/TextItemContainer.h"
#include "platform/files/BufferedFileWriter.h"

namespace folioport::document {

/// Writes the footnotes or the endnotes of a package, each note at once. The part begins with the separators: those of
/// the document, else the usual lines. Without notes and separators of the document there is no part.
class OOXNotesWriter {
public:
    OOXNotesWriter(Package& package, bool endnotes);

    /// A type is "separator", "continuationSeparator" or empty for a note.
    void AddNote(std::string_view type, int id, const TextItemContainer& content);
    void finish();

    bool isWritten() const { return file_ != nullptr; }

private:
    void start();
    void addSeparator(std::string_view type, int id, const TextItemContainer& story, RtfCharSpecial::KindCode line);
    const TextItemContainer& separator() const;
    const TextItemContainer& continuationSeparator() const;

    const bool endnotes_;
    const std::string_view name_;  // "footnote"
    Part part_;
    std::unique_ptr<BufferedFileWriter> file_;
};

}  // namespace folioport::document
