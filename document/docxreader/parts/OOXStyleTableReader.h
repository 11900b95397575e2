#pragma once

#include <optional>
#include <pugixml.hpp>

#include "document/model/tables/RtfStyleTable.h"

namespace folioport::document {

struct DocxReading;

/// Reads "w:styles": the defaults of the document, and its styles with what each of them says itself.
struct OOXStyleTableReader {
    static void Parse(DocxReading& reading, pugi::xml_node root);
};

struct OOXDocDefaultsReader {
    static void Parse(DocxReading& reading, pugi::xml_node node);
};

/// Reads a "w:style"; nothing for one of a kind that the model doesn't have.
struct OOXStyleReader {
    static std::optional<RtfStyleTable::Style> Parse(DocxReading& reading, pugi::xml_node node);
};

/// Finds the styles that a style refers to. They may stand behind it.
struct OOXStyleLinksReader {
    static void Parse(RtfStyleTable& styles, pugi::xml_node node);
};

}  // namespace folioport::document
