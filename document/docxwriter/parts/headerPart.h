#pragma once

#include <string>

#include "document/docxwriter/package/Package.h"

namespace folioport::document {

/// Writes a header or a footer as a part of its own, unless there is an equal one, and gives the id of its
/// relationship.
std::string WriteHeaderFooterPart(Package& package, const TextItemContainer& story, bool isHeader);

/// Writes the headers and footers of a section and gives its references to them. A story that serves several kinds of
/// page, or the section before too, is written once.
std::string headerReferences(Package& package, const RtfSectionProperty& section);

}  // namespace folioport::document
