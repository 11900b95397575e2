#pragma once

#include "components/pdfreader/fonts/GrFontType.h"
#include "components/pdfreader/objects/PdfObject.h"

namespace folioport::pdfreader {

/// Widths and other measures of a font stand in thousandths of its size.
inline constexpr double textUnitsPerGlyphUnit = 0.001;

/// What a "FontDescriptor" says. Lengths are in text space, but for the missing width.
struct FontDescriptor {
    enum Flag { fixedWidth = 0x1, serif = 0x2, symbolic = 0x4, italic = 0x40, forceBold = 0x40000 };

    /// `subtype` is the font's type before its program is looked at.
    FontDescriptor(const PdfObject& dictionary, GrFontType subtype);

    GrFontType type;
    PdfObject program;  // a stream, or null
    std::string fontName;
    std::int32_t flags = serif;
    double weight = 0;
    double missingWidth = 0;
    double ascent = 0.95;
    double descent = -0.35;
    std::array<double, 4> box{};  // left, bottom, right, top
};

}  // namespace folioport::pdfreader
