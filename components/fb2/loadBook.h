#pragma once

#include <filesystem>
#include <memory>

#include "platform/xml/XmlDocument.h"

namespace folioport::fb2 {

/// The book's XML, with the entities that its own document type declares, as "<!ENTITY author 'A. Writer'>". Nothing
/// comes from outside the file.
std::shared_ptr<XmlDocument> loadBook(const std::filesystem::path& file);

}  // namespace folioport::fb2
