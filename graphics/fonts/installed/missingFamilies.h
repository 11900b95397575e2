#pragma once

#include <array>
#include <cstdint>
#include <string_view>

namespace folioport::graphics {

/// Thousandths of an em; 0 where none is known.
using AsciiAdvances = std::array<std::uint16_t, 127>;

/// The measures of a common family that can't be installed here. Text that is drawn with a stand-in keeps them, so that
/// its lines and pages break where they do with the real font.
struct MissingFamily {
    double ascent = 0, descent = 0;            // in em
    bool eastAsian = false;                    // its ideographs and syllables are one em wide
    double meanWidth = 1;                      // of its other characters, as a multiple of the stand-in's
    const AsciiAdvances* advances[2][2] = {};  // by bold, then italic

    /// Its Latin letters take half an ideograph's square, so that its stand-in is one for typewriters.
    bool hasHalfSquares() const {
        const AsciiAdvances* regular = advances[0][0];
        return eastAsian && regular && (*regular)['i'] == (*regular)['m'];
    }
};

/// By a key of familyKey(); null for any other family.
const MissingFamily* findMissingFamily(std::string_view key);

}  // namespace folioport::graphics
