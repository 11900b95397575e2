#pragma once

#include <array>

#include "graphics/drawing/recording/Tape.h"
#include "interfaces/drawing/GlyphRun.h"

namespace folioport::graphics {

/// Puts on a tape only what can't be guessed of a glyph: most stand behind the one before, and look like the last one
/// for the same character. A new packer unpacks what a new one has packed, run by run in the same order.
class GlyphPacker {
public:
    void pack(std::span<const Glyph> glyphs, std::string_view text, Tape& tape);
    void unpack(Tape::Reader& tape, std::string_view text, std::vector<Glyph>& glyphs);

private:
    Glyph& guessAfter(const Glyph& before, std::string_view text);

    std::array<Glyph, 256> lastByCharacter_;
};

}  // namespace folioport::graphics
