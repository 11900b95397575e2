#pragma once

#include <pugixml.hpp>

#include "document/model/RtfDocument.h"

namespace folioport::document {

/// Reads "w:settings".
struct OOXSettingsReader {
    static void Parse(RtfDocument& document, pugi::xml_node root);
};

/// Reads "m:mathPr", the settings for all equations.
struct OOXMathPropertyReader {
    static void Parse(RtfDocument& document, pugi::xml_node node);
};

}  // namespace folioport::document
