#pragma once

#include <string>
#include <string_view>

#include "graphics/fonts/files/CFontFileTrueType.h"

namespace folioport::graphics {

/// Defines `name` as the strings that hold a TrueType font in PostScript: only the tables that draw, cut between
/// tables and glyphs. For vertical writing the metrics that the font lacks are made up.
std::string sfntsArray(const CFontFileTrueType& font, std::string_view name, bool vertical);

}  // namespace folioport::graphics
