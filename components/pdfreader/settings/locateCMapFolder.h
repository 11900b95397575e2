#pragma once

#include <filesystem>

namespace folioport::pdfreader {

/// "CMaps" beside the reader's library, else the CMap files of the installed Ghostscript; empty without both.
std::filesystem::path locateCMapFolder();

}  // namespace folioport::pdfreader
