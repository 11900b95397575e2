#pragma once

#include <filesystem>

namespace folioport::tools {

/// Has Ghostscript make an XPS file of 200 pages from an invoice below `documents`, if it is there, and converts
/// that beside mutool. False when it couldn't be measured.
bool measureXpsConversions(const std::filesystem::path& documents);

}  // namespace folioport::tools
