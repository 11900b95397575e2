#pragma once

#include <memory>
#include <string_view>

#include "components/rtf/docxwriter/package/Part.h"
#include "components/rtf/model/text/TextItemContainer.h"
#include "platform/files/BufferedFileWriter.h"

namespace folioport {

// Writes the footnotes or the endnotes of a package, each note at once. The part begins with the separators of the
// document; without notes and separators there is none.
class OOXNotesWriter {
public:
    OOXNotesWriter(Package& package, bool endnotes);

    // A type is "separator", "continuationSeparator" or empty for a note.
    void AddNote(std::string_view type, int id, const TextItemContainer& content);
    void finish();

private:
    void start();
    const TextItemContainer& separator() const;
    const TextItemContainer& continuationSeparator() const;

    const bool endnotes_;
    const std::string_view name_;  // "footnote"
    Part part_;
    std::unique_ptr<BufferedFileWriter> file_;
};

}  // namespace folioport
