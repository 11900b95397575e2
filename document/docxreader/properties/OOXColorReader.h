#pragma once

#include <pugixml.hpp>

#include "document/model/properties/RtfBorder.h"
#include "document/model/properties/RtfShading.h"
#include "document/model/tables/RtfColorTable.h"

namespace folioport::document {

/// Colours, and what is made of them.
struct OOXColorReader {
    /// The colour of a DrawingML element, which holds "a:srgbClr" or another form. False when there is none.
    static bool Parse(const RtfColorTable& colors, pugi::xml_node node, RtfColor& color);
    /// The reference of a "w:color": 0 for "auto", unset when the element says nothing.
    static Number parseReference(RtfColorTable& colors, pugi::xml_node node);
};

struct OOXShadingReader {
    static RtfShading Parse(RtfColorTable& colors, pugi::xml_node node);
};

struct OOXBorderReader {
    static RtfBorder Parse(RtfColorTable& colors, pugi::xml_node node);
    /// Reads the children of "w:pBdr" and its like into the borders that a table of fields names for them. "w:start"
    /// and "w:end" are left and right.
    template <class Record, class Fields>
    static void parseAll(RtfColorTable& colors, pugi::xml_node node, Record& record, const Fields& borders) {
        for (const pugi::xml_node child : node.children()) {
            std::string_view name = child.name();
            if (name == "w:start") name = "w:left";
            if (name == "w:end") name = "w:right";
            for (const auto& border : borders)
                if (border.element == name) record.*border.member = Parse(colors, child);
        }
    }
};

}  // namespace folioport::document
