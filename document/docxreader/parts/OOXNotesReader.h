#pragma once

#include <memory>
#include <optional>
#include <string>
#include <unordered_map>

#include "document/docxreader/OOXReaderParameter.h"
#include "document/docxreader/parts/OOXRelsReader.h"
#include "document/model/RtfDocument.h"
#include "platform/xml/XmlDocument.h"

namespace folioport::document {

/// The notes of one part: the lines above notes go into the document at once, each note is read where the text refers
/// to it.
class OOXNotesReader {
public:
    enum Kind { Footnotes, Endnotes };

    explicit OOXNotesReader(Kind kind) : kind_(kind) {}

    void Parse(DocxReading& reading, const std::optional<std::string>& part);
    /// The content of a note; nothing for an unknown id.
    std::optional<TextItemContainer> note(const OOXReaderParameter& parameter, Number id);

private:
    struct Note {
        pugi::xml_node node;
        int uses = 0;
    };

    Kind kind_;
    std::shared_ptr<XmlDocument> document_;
    std::unique_ptr<OOXRelsReader> relationships_;
    std::unordered_map<std::int64_t, Note> notes_;
};

}  // namespace folioport::document
