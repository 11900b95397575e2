#pragma once

#include <memory>
#include <string>

#include "platform/xml/XmlDocument.h"

namespace folioport::xps {

/// Parses a part. Its elements get their local names, and each AlternateContent gives way to what its fallback holds.
/// Throws Failure (errorFileFormat).
std::shared_ptr<XmlDocument> readMarkup(std::string bytes);

}  // namespace folioport::xps
