#pragma once

#include <optional>
#include <pugixml.hpp>
#include <string>
#include <unordered_map>
#include <vector>

#include "document/docxreader/elements.h"
#include "document/model/text/RtfParagraph.h"

namespace folioport::document {

/// The bookmarks of a document. Starts and ends are paired by an id that files may use again.
class Bookmarks {
public:
    static bool isMark(XmlName name) { return name == "w:bookmarkStart"_xml || name == "w:bookmarkEnd"_xml; }

    /// The item for a "w:bookmarkStart" or "w:bookmarkEnd"; nothing for an end without start.
    std::optional<ParagraphItem> read(pugi::xml_node node);

    /// Marks between paragraphs, rows and cells wait for the next paragraph.
    void wait(pugi::xml_node node);
    void takeWaiting(RtfParagraph& paragraph);
    bool areWaiting() const { return !waiting_.empty(); }

private:
    std::unordered_map<std::int64_t, std::vector<std::string>> open_;
    std::vector<ParagraphItem> waiting_;
};

}  // namespace folioport::document
