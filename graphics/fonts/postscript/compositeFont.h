#pragma once

#include <string>
#include <string_view>

#include "graphics/fonts/files/cff/cffDictionaries.h"

// A Type 0 font picks one of its members by the high byte of a CID; there the low byte is the code.

namespace folioport::graphics {

inline constexpr int cidsInMember = 256;
inline constexpr CffMatrix identityFontMatrix{1, 0, 0, 1, 0, 0};

/// "c00" to "cff".
std::string nameOfCode(int code);
/// "NAME_00" and so on.
std::string nameOfMember(std::string_view fontName, int member);
/// An "/Encoding" that gives the first codes their nameOfCode().
std::string encodingOfCodes(int count);

/// The Type 0 font over members that are defined before it.
std::string compositeFont(std::string_view fontName, int memberCount, const CffMatrix& matrix = identityFontMatrix);

}  // namespace folioport::graphics
