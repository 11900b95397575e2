#pragma once

#include <filesystem>

#include "components/pdfwriter/fonts/exported/ExportedFont.h"
#include "components/pdfwriter/fonts/exported/FontPrograms.h"

namespace folioport::pdfwriter {

/// Adds the dictionaries that the descriptor beside the file tells of to the document, with nothing that it doesn't
/// tell, and with the file as their program where its suffix names one. Throws Failure for files that are of no use.
ExportedFont readExportedFont(const std::filesystem::path& file, FontPrograms& programs);

}  // namespace folioport::pdfwriter
