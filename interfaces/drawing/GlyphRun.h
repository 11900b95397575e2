#pragma once

#include <cstdint>
#include <memory>
#include <span>
#include <string_view>

#include "interfaces/drawing/FontFile.h"

namespace folioport {

/// A glyph at its place. The first glyph of a cluster carries all its characters, the others none.
struct Glyph {
    std::uint32_t id = 0;  // as FT_Load_Glyph takes it
    float x = 0;           // millimetres: the origin on the base line
    float y = 0;
    float advance = 0;            // its own width
    float stretch = 1;            // horizontal factor of the outline
    std::uint32_t textStart = 0;  // its bytes in the run's text
    std::uint16_t textLength = 0;
    std::uint32_t code = 0;  // these three tell how a PDF named the glyph; 0 from all other givers
    std::uint16_t cid = 0;
    std::uint8_t codeLength = 0;
};

/// Glyphs of one face, with the characters that they stand for. Its views hold during the call that takes it.
///
/// The size is the renderer's FontSize; brush and pen paint. Glyphs stand upright, each at its own place: takers
/// neither shape nor measure, and givers draw underlines as paths. An invisible run is text to copy and search (scans,
/// Type 3 fonts) and may have no font.
///
/// The reader of a PDF finds the glyph for each code itself, in the embedded program or in a substitute that `stretch`
/// fits, so no painter ever reads an encoding. Only for the PDF writer it also fills `exportedPath` and the codes.
struct GlyphRun {
    enum Paint { fill, stroke, fillAndStroke, invisible };

    /// `embolden` adds a stroke of this share of the size, in the brush's colour.
    static constexpr double emboldening = 1.0 / 30;
    /// `slant` leans by 15 degrees; this is their tangent.
    static constexpr double slanting = 0.2679491924311227;

    std::shared_ptr<const FontFile> font;
    std::string_view text;          // in reading order; from a PDF in the glyphs' order
    std::span<const Glyph> glyphs;  // in the order of drawing
    Paint paint = fill;
    bool embolden = false;  // what the face lacks
    bool slant = false;
    /// From a PDF: the run is one cluster whose codes mean another text; without text, the rest of the last cluster.
    bool hasActualText = false;
};

}  // namespace folioport
