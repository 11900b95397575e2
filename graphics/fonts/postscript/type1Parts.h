#pragma once

#include <string>
#include <utility>
#include <vector>

#include "graphics/fonts/files/CFontFileType1C.h"

// The pieces that the PostScript forms of a CFF font share.

namespace folioport::graphics {

/// The entries of a "Private" dictionary that differ from their defaults.
std::string privateEntries(const CffPrivateDict& hints);

/// The name that a glyph gets in a Type 1 font, and its number in the CFF font.
using NamedCffGlyphs = std::vector<std::pair<std::string, int>>;

/// What follows the clear text of a Type 1 font: the hints and glyphs enciphered, and the trailer.
std::string type1PrivatePart(const CFontFileType1C& font, const CffPrivateDict& hints, const NamedCffGlyphs& glyphs,
                             bool hex);

}  // namespace folioport::graphics
