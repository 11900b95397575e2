#pragma once

#include <pugixml.hpp>

#include "document/docxreader/OOXReaderParameter.h"
#include "document/model/properties/RtfSectionProperty.h"

namespace folioport::document {

/// Reads "w:sectPr" over the property of the section before, whose headers and footers go on where it names none.
struct OOXSectionPropertyReader {
    static void Parse(const OOXReaderParameter& parameter, pugi::xml_node node, RtfSectionProperty& property);
};

/// The width of a line of text, in twips.
std::int64_t textWidth(const RtfSectionProperty& section);

}  // namespace folioport::document
