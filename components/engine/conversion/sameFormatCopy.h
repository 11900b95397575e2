#pragma once

#include <filesystem>
#include <functional>
#include <pugixml.hpp>

#include "interfaces/OfficeFileType.h"

namespace folioport::engine {

/// Whether a target of the source's own format asks for something that a copy doesn't have.
bool changesDocument(OfficeFileType type, pugi::xml_node options);

/// Copies a file, a web page with its pictures; nothing happens when both paths mean the same file. Throws
/// Failure (errorCopy). `checkpoint` is called now and then and may throw to end the copy.
void copyDocument(const std::filesystem::path& source, const std::filesystem::path& destination, OfficeFileType type,
                  const std::function<void()>& checkpoint);

}  // namespace folioport::engine
