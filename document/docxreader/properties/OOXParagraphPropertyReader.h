#pragma once

#include <pugixml.hpp>
#include <string_view>

#include "document/model/properties/RtfParagraphProperty.h"

namespace folioport::document {

struct DocxReading;

/// Reads what "w:pPr" itself says over what the record holds. Left and right stay as the file has them: the beginning
/// and the end of a line, whatever the direction of the text.
struct OOXParagraphPropertyReader {
    /// `styleId` names the style whose properties these are.
    static void Parse(const DocxReading& reading, pugi::xml_node node, RtfParagraphProperty& property,
                      std::string_view styleId = {});
};

struct OOXFramePropertyReader {
    static void Parse(pugi::xml_node node, RtfFrame& frame);
};

struct OOXTabsReader {
    static void Parse(pugi::xml_node node, RtfTabs& tabs);
};

}  // namespace folioport::document
