#pragma once

#include "components/pages/recording/Tape.h"
#include "interfaces/drawing/GlyphRun.h"

namespace folioport::pages {

/// Of each glyph only what doesn't follow from the one before goes on the tape: a third of its size in usual text.
void packGlyphs(std::span<const Glyph> glyphs, Tape& tape);
void unpackGlyphs(Tape::Reader& tape, std::vector<Glyph>& glyphs);

}  // namespace folioport::pages
