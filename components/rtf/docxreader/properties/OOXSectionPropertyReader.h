#pragma once

#include <pugixml.hpp>

#include "components/rtf/docxreader/OOXReaderParameter.h"
#include "components/rtf/model/properties/RtfSectionProperty.h"

namespace folioport {

/// Reads "w:sectPr" over the property of the section before, whose headers and footers go on where it names none.
struct OOXSectionPropertyReader {
    static void Parse(const OOXReaderParameter& parameter, pugi::xml_node node, RtfSectionProperty& property);
};

/// The width of a line of text, in twips.
std::int64_t textWidth(const RtfSectionProperty& section);

}  // namespace folioport
