#pragma once

#include <pugixml.hpp>

#include "document/model/properties/RtfInformation.h"

namespace folioport::document {

/// What programs count and say about a document ("Properties").
struct OOXAppReader {
    static void Parse(RtfInformation& information, pugi::xml_node root);
};

/// What people say about it ("cp:coreProperties").
struct OOXCoreReader {
    static void Parse(RtfInformation& information, pugi::xml_node root);
};

}  // namespace folioport::document
