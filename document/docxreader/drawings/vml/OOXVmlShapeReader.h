#pragma once

#include <pugixml.hpp>
#include <vector>

#include "document/docxreader/OOXReaderParameter.h"
#include "document/model/drawings/RtfShape.h"

namespace folioport::document {

/// Reads one shape of VML: "v:shape", "v:rect", "v:line" …
struct OOXVmlShapeReader {
    /// All shapes and groups inside an element.
    static std::vector<ShapeItem> parseAll(const OOXReaderParameter& parameter, pugi::xml_node parent);

    static void Parse(const OOXReaderParameter& parameter, pugi::xml_node node, RtfShape& shape);

    /// The number in a reference such as "#_x0000_t75"; unset when there is none.
    static Number ParseShapeType(std::string_view reference);
    static void ParseAdjustments(RtfShape& shape, std::string_view adjustments);
};

/// Reads "v:group".
struct OOXVmlGroupReader {
    static void Parse(const OOXReaderParameter& parameter, pugi::xml_node node, RtfShapeGroup& group);
};

}  // namespace folioport::document
