#pragma once

#include <filesystem>
#include <optional>
#include <string_view>

#include "components/pdfwriter/fonts/FontProgram.h"

namespace folioport::pdfwriter {

/// What the suffix of an exported font's file tells.
struct ExportedKind {
    /// Throws fontNotFound for a suffix that tells nothing.
    static const ExportedKind& of(const std::filesystem::path& file);

    std::string_view suffix;
    std::string_view subtype;                    // of the dictionary that has the descriptor
    std::optional<FontProgram::Format> program;  // without one the file isn't read
    std::string_view standardName;

    bool isComposite() const { return subtype.starts_with("CID"); }
};

}  // namespace folioport::pdfwriter
