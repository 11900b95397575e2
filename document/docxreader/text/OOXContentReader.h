#pragma once

#include <functional>
#include <pugixml.hpp>

#include "document/docxreader/OOXReaderParameter.h"
#include "document/model/RtfDocument.h"

namespace folioport::document {

/// Reads paragraphs and tables.
struct OOXContentReader {
    /// Called with each finished item, its element and how many children of the story are done.
    using Add = std::function<void(TextItem item, pugi::xml_node element, std::int64_t position)>;

    /// A story of its own: a note, a header, a text box, a cell.
    static TextItemContainer Parse(const OOXReaderParameter& parameter, pugi::xml_node story);
    static void Parse(const OOXReaderParameter& parameter, pugi::xml_node story, const Add& add);
};

}  // namespace folioport::document
