#pragma once

#include <array>

#include "graphics/drawing/recording/Tape.h"
#include "interfaces/drawing/GlyphRun.h"

namespace folioport::graphics {

/// Puts on a tape only what can't be guessed of a glyph: most look like the last one for the same character, and stand
/// as far behind the one before as what followed that character last. A new packer unpacks what a new one has packed,
/// run by run in the same order.
class GlyphPacker {
public:
    void pack(std::span<const Glyph> glyphs, std::string_view text, Tape& tape);
    void unpack(Tape::Reader& tape, std::string_view text, std::vector<Glyph>& glyphs);

private:
    struct Known {
        Glyph glyph;
        float step = 0;  // from it to the glyph behind it
    };

    /// As it would stand behind the last one. The caller tells with learn() what it was.
    Glyph guessNext(std::string_view text);
    void learn(const Glyph& glyph);

    std::array<Known, 256> byCharacter_;
    Known beginning_;          // stands before the first glyph of each run
    Known* before_ = nullptr;  // of the last glyph
    Known* next_ = nullptr;
};

}  // namespace folioport::graphics
