#pragma once

#include <string_view>

#include "components/epub/Book.h"
#include "platform/files/PackageFolder.h"
#include "platform/xml/XmlDocument.h"

namespace folioport::epub {

/// Reads the package document that is `part` of the folder. Throws Failure (errorUnexpected) for a spine that repeats
/// its items beyond all reason.
Book ReadOpf(const PackageFolder& folder, std::string_view part, pugi::xml_node package);

}  // namespace folioport::epub
