#pragma once

#include <cstdint>
#include <optional>
#include <string_view>

#include "components/pdfwriter/file/CPdfObject.h"

namespace folioport::pdfwriter {

/// How one glyph of a run is shown. Lengths are thousandths of the size.
struct CodedGlyph {
    struct Origin {
        double x, y;
    };

    Reference font;               // a run changes it only where a font's codes are used up
    std::uint32_t code;           // in a string the high byte comes first
    double width;                 // how far a viewer moves on: to the right, or in vertical writing upwards
    bool isStretched = false;     // the font's glyph has the stretch already
    std::uint8_t codeLength = 2;  // 0 for a glyph that the code before it shows too
    /// In vertical writing: the point of the glyph that a viewer puts at the current point.
    std::optional<Origin> verticalOrigin;

    /// Not 0 where a cluster of this many glyphs begins whose codes don't tell its text exactly: it belongs into a span
    /// with `actualText` (UTF-8, a piece of the run's text, perhaps empty) as its "ActualText".
    std::uint32_t spanLength = 0;
    std::string_view actualText;
};

}  // namespace folioport::pdfwriter
