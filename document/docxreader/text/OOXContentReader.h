#pragma once

#include <functional>
#include <pugixml.hpp>

#include "document/docxreader/OOXReaderParameter.h"
#include "document/docxreader/text/TableOutline.h"
#include "document/model/RtfDocument.h"

namespace folioport::document {

class Blocks;

/// Reads paragraphs and tables.
struct OOXContentReader {
    /// Called with each finished item, and whether a section ends with it.
    using Add = std::function<void(TextItem item, bool endsSection)>;

    /// A story of its own: a note, a header, a text box, a cell.
    static TextItemContainer Parse(const OOXReaderParameter& parameter, pugi::xml_node story);
    /// `fields` are those of the story. Its long tables are known only in the body, where they are added in parts.
    static void Parse(const OOXReaderParameter& parameter, Blocks& blocks, FieldMarks& fields, const Add& add,
                      const LongTables& longTables);
};

}  // namespace folioport::document
