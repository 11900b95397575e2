#pragma once

#include <optional>
#include <string>

#include "components/pdfwriter/calls/OpenDocument.h"

// The XML texts that IPDFWriter takes. One that is no XML, or has another root, describes nothing.

namespace folioport::pdfwriter {

std::optional<CPdfExtGState::Values> extGStateFromXml(const std::string& xml);
void addLinksFromXml(OpenDocument& open, const std::string& xml);
void addChaptersFromXml(OpenDocument& open, const std::string& xml);

}  // namespace folioport::pdfwriter
