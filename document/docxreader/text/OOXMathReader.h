#pragma once

#include <memory>
#include <pugixml.hpp>

#include "document/docxreader/OOXReaderParameter.h"
#include "document/model/RtfDocument.h"

namespace folioport::document {

/// Reads an element of an equation with everything in it. `runs` is the formatting that runs of the paragraph start
/// from. Null for an element that the model doesn't have.
struct OOXMathReader {
    static std::unique_ptr<RtfMath> Parse(const OOXReaderParameter& parameter, pugi::xml_node node,
                                          const Shared<RtfCharProperty>& runs);
};

}  // namespace folioport::document
