#pragma once

#include <cstdint>
#include <string>

#include "components/pdfwriter/file/CPdfObject.h"
#include "components/pdfwriter/page/geometry.h"

namespace folioport::pdfwriter {

/// What a viewer learns of a face without its program. Lengths are thousandths of the font's size.
struct FontDescriptor {
    enum Flag : std::uint32_t {
        fixedPitch = 1,
        serif = 2,
        symbolic = 4,
        nonsymbolic = 0x20,
        italic = 0x40,
        forceBold = 0x40000
    };

    std::uint32_t flags = nonsymbolic;
    PdfBox box;
    int ascent = 0;
    int descent = 0;
    int capHeight = 0;
    int xHeight = 0;
    int italicAngle = 0;
    int stemV = 0;
    int stemH = 0;
    int averageWidth = 0;
    int maximumWidth = 0;
    int missingWidth = 0;

    /// The font's codes follow no standard encoding.
    void makeSymbolic() { flags = (flags & ~nonsymbolic) | symbolic; }

    /// Optional entries of value 0 are left out.
    CPdfDict dictionary(const std::string& fontName) const;
};

}  // namespace folioport::pdfwriter
