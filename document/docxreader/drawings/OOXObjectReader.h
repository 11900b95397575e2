#pragma once

#include <pugixml.hpp>

#include "document/docxreader/OOXReaderParameter.h"
#include "document/model/RtfDocument.h"

namespace folioport::document {

/// Reads "w:object": an object of another program with the picture that shows it. Without data that the model can hold
/// the picture stands alone.
struct OOXObjectReader {
    static void Parse(const OOXReaderParameter& parameter, pugi::xml_node node, RtfParagraph& paragraph);
};

}  // namespace folioport::document
