#pragma once

#include <pugixml.hpp>

#include "document/docxreader/OOXReaderParameter.h"
#include "document/model/tables/RtfListTable.h"

namespace folioport::document {

/// Reads "w:numbering".
struct OOXNumberingReader {
    static void Parse(const OOXReaderParameter& parameter, pugi::xml_node root);
};

/// Reads "w:abstractNum", a list.
struct OOXAbstractNumReader {
    static RtfListProperty Parse(DocxReading& reading, pugi::xml_node node);
};

/// Reads "w:num", which paragraphs refer to.
struct OOXNumReader {
    static RtfListOverrideProperty Parse(DocxReading& reading, pugi::xml_node node);
};

struct OOXListLevelReader {
    static RtfListLevelProperty Parse(DocxReading& reading, pugi::xml_node node);
};

}  // namespace folioport::document
