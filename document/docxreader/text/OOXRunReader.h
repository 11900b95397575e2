#pragma once

#include <pugixml.hpp>

#include "document/docxreader/OOXReaderParameter.h"
#include "document/model/RtfDocument.h"

namespace folioport::document {

/// Reads "w:r". `runs` is the formatting that runs start from.
struct OOXRunReader {
    static void Parse(const OOXReaderParameter& parameter, pugi::xml_node node, const Shared<RtfCharProperty>& runs,
                      RtfParagraph& paragraph);
};

/// The text of a "w:t" or "m:t". Blanks at its ends belong to the markup unless it says otherwise.
std::string runText(pugi::xml_node node);

}  // namespace folioport::document
