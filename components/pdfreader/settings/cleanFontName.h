#pragma once

#include <string_view>

namespace folioport::pdfreader {

struct FamilyAndStyle {
    std::string_view family;  // a piece of the name, in its spelling
    bool bold = false;
    bool italic = false;
};

/// Takes a PDF's name of a font apart, for findFont(): "ABCDEF+TimesNewRomanPS-BoldMT" is "TimesNewRoman" in bold.
FamilyAndStyle cleanFontName(std::string_view pdfFontName);

}  // namespace folioport::pdfreader
