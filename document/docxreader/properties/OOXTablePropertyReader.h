#pragma once

#include <pugixml.hpp>

#include "document/model/cells/RtfTableProperty.h"

namespace folioport::document {

struct DocxReading;

// These read what the elements themselves say over what the record holds.

/// Reads "w:tblPr".
struct OOXTablePropertyReader {
    static void Parse(const DocxReading& reading, pugi::xml_node node, RtfTableProperty& property);
};

/// Reads "w:tblpPr": where a table floats on its page.
struct OOXTablePositionReader {
    static void Parse(pugi::xml_node node, RtfTableProperty& property);
};

/// Reads "w:trPr".
struct OOXRowPropertyReader {
    static void Parse(pugi::xml_node node, RtfRowProperty& property);
};

/// Reads "w:tcPr".
struct OOXCellPropertyReader {
    static void Parse(const DocxReading& reading, pugi::xml_node node, RtfCellProperty& property);
};

/// A width of a table or a cell: twips, or fiftieths of a percent.
struct TableWidth {
    Number value;
    Number unit;  // TableUnit, unset for a width that is left open

    static TableWidth Parse(pugi::xml_node node);
    bool isTwips() const { return unit == Number(TableUnit::Twips); }
};

}  // namespace folioport::document
