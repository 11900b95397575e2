#pragma once

#include "graphics/fonts/files/CFontFileTrueType.h"
#include "graphics/fonts/files/sfnt.h"

namespace folioport::graphics {

/// What is to change in a font beside its faults.
struct TrueTypeChanges {
    std::optional<std::string_view> fontName;
    const CFontFileTrueType::CodeMap* codeMap = nullptr;
    std::optional<std::span<const std::uint16_t>> glyphs;  // the ones that a subset is for
};

/// The one routine behind CFontFileTrueType::writeRepaired and writeSubset.
std::string rewriteTrueType(const CFontFileTrueType& font, const TrueTypeChanges& changes);

/// The font's tables that aren't empty, the headers at their full size; for a subset only those that draw glyphs.
sfnt::Tables copyOfTables(const CFontFileTrueType& font, bool forSubset = false);

}  // namespace folioport::graphics
