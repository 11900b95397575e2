#pragma once

#include <optional>
#include <string>
#include <unordered_map>

#include "components/pdfwriter/fonts/exported/ExportedFont.h"
#include "components/pdfwriter/fonts/exported/FontPrograms.h"

namespace folioport::pdfwriter {

/// The fonts that a PDF's reader has exported, by their paths, which never repeat in a process. Each passes into the
/// document as its source had it.
class FontCache {
public:
    explicit FontCache(CPdfXref& objects) : programs_(objects) {}

    /// The first run of a font reads all its files. Null for a run that must go by its glyphs' numbers: it has no
    /// exported font or no codes, or the files are of no use.
    ExportedFont* ResolveExportedFont(const GlyphRun& run);

private:
    FontPrograms programs_;
    std::unordered_map<std::string, std::optional<ExportedFont>> fonts_;
};

}  // namespace folioport::pdfwriter
