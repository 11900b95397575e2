#pragma once

#include <memory>
#include <optional>
#include <string_view>

#include "interfaces/drawing/FontFile.h"

namespace folioport::pdfreader {

class GrFont;

/// What the file of an exported font holds; its suffix tells the PDF writer the kind.
struct ExportedProgram {
    /// Nothing for a Type 3 font, and for a program that is unusable, located, or of another kind than declared.
    static std::optional<ExportedProgram> of(const GrFont& font);

    std::string_view suffix;
    std::shared_ptr<const FontFile> file;  // null when the font isn't embedded
    std::string_view bytes;                // they live as long as the font
    bool hasMetricsFile = false;
};

}  // namespace folioport::pdfreader
