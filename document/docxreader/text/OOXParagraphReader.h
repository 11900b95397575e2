#pragma once

#include <pugixml.hpp>

#include "document/docxreader/OOXReaderParameter.h"
#include "document/model/RtfDocument.h"

namespace folioport::document {

struct OOXParagraphReader {
    /// Reads "w:p", or an equation that stands between paragraphs.
    static RtfParagraph Parse(const OOXReaderParameter& parameter, pugi::xml_node node);

    /// Whether the mark of "w:p" was deleted or moved away under change tracking.
    static bool hasDeletedMark(pugi::xml_node node);

    /// Adds the runs, links and marks inside an element. `runs` is the formatting that runs start from.
    static void parseContent(const OOXReaderParameter& parameter, pugi::xml_node parent,
                             const Shared<RtfCharProperty>& runs, RtfParagraph& paragraph);
};

}  // namespace folioport::document
