#pragma once

#include <string>

#include "document/model/RtfDocument.h"

namespace folioport::fo {

/// The settings of the document, and what is known of its fonts.
void writeDeclarations(std::string& xml, const document::RtfDocument& document);

}  // namespace folioport::fo
