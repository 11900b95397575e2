#pragma once

#include <cstdint>
#include <span>
#include <string>
#include <vector>

namespace folioport::pdfwriter {

class TrueTypeFontDef;

/// A program to embed in a CID font.
struct FaceSubset {
    std::string program;                // a TrueType file, or a bare "CFF " table
    std::vector<std::uint16_t> glyphs;  // how it knows each glyph that was asked for: by number, in CFF by CID
    bool isWhole = false;               // the subsetter has failed
};

/// A program of these glyphs, with only what draws them. The first stands for code 0, which is never shown: glyph 0
/// keeps its outline only when it is among the others.
FaceSubset subsetFace(const TrueTypeFontDef& face, std::span<const std::uint16_t> glyphs);

}  // namespace folioport::pdfwriter
