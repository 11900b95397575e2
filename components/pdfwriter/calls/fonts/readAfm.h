#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "components/pdfwriter/fonts/FontDescriptor.h"

namespace folioport::pdfwriter {

/// What an AFM file tells of a Type 1 font.
struct Type1Metrics {
    struct Glyph {
        char32_t character;  // 0 when its name doesn't tell
        int code;            // in the font's own encoding; -1 for none
        int width;
        std::string name;  // empty for the usual one of its character
    };

    std::string name;
    FontDescriptor descriptor;
    bool isFontSpecific = false;  // its own encoding is none of the standard ones
    std::string characterSet;
    std::vector<Glyph> glyphs;
};

/// Throws invalidAfmHeader, invalidCharMetricsData, invalidAfmWidths, lineContinues for a line of 512 bytes or more,
/// and endOfStream for a file that ends before its last glyph.
Type1Metrics readAfm(std::string_view text);

}  // namespace folioport::pdfwriter
