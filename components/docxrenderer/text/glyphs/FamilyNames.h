#pragma once

#include <cstdint>
#include <map>
#include <optional>
#include <string>

#include "graphics/fonts/faces/Face.h"
#include "platform/text/symbolFonts.h"

namespace folioport::docxrenderer {

/// The families that a document names for the fonts of its pages: those that word processors know, else one of the
/// same kind.
class FamilyNames {
public:
    struct Family {
        std::string name;
        std::optional<SymbolFont> symbols;  // what the font's private characters mean
        graphics::FaceStyle style{};        // of a face that another family stands in for: "CMBX10" is bold
    };

    /// `file` may be null. The answer lives as long as this.
    const Family& of(const std::string& fontName, const FontFile* file);

private:
    std::map<std::pair<std::uint64_t, std::string>, Family> families_;  // by the face's serial number and the name
};

}  // namespace folioport::docxrenderer
