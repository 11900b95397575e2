#pragma once

#include <string>
#include <string_view>

#include "graphics/fonts/files/CFontFileTrueType.h"
#include "graphics/fonts/files/sfnt.h"

namespace folioport::graphics::sfnt {

/// The least "cmap", "name", "post" and "OS/2" that programs accept, for a font that lacks its own.
Tables builtInTables();

/// A "name" table that calls the font's family so, and its style "Regular".
std::string nameTable(std::string_view fontName);

/// A "cmap" table of platform 3 and encoding 0, the one in which viewers look for the codes of a symbolic font.
std::string symbolCmapTable(const CFontFileTrueType::CodeMap& codeMap);

}  // namespace folioport::graphics::sfnt
