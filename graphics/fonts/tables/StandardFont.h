#pragma once

#include <array>
#include <cstdint>
#include <span>
#include <string_view>

namespace folioport::graphics {

struct CharacterMetric {
    char16_t character;
    std::int16_t code;  // in the font's own encoding; -1 when it has none
    std::int16_t width;
};

/// One of the 14 fonts that every PDF viewer has. All lengths are thousandths of the font's size.
struct StandardFont {
    std::string_view name;
    bool isFontSpecific;  // it holds symbols, in an encoding of its own
    int ascent, descent, xHeight, capHeight;
    std::array<int, 4> box;                    // left, bottom, right, top
    std::span<const CharacterMetric> metrics;  // sorted by character
};

/// Null for any other name than the exact one, such as "Times-Roman" or "Helvetica-BoldOblique".
const StandardFont* findStandardFont(std::string_view name);

}  // namespace folioport::graphics
