#pragma once

#include <memory>
#include <string>

#include "components/pdfreader/fonts/GrFont.h"
#include "interfaces/drawing/FontFile.h"

namespace folioport::pdfreader {

/// How a code is drawn and what it means.
struct FoundGlyph {
    std::shared_ptr<const FontFile> file;  // null in a Type 3 font
    std::uint32_t id = 0;
    float stretch = 1;
    bool embolden = false;
    bool slant = false;
    bool hasInk = false;
    bool hasOwnText = false;  // by ToUnicode, its name or its collection
    std::string text;         // never empty
};

/// The one place that chooses the program, the glyph and the text for the codes of a font. It remembers its answers,
/// which live as long as the font.
class GlyphSource {
public:
    explicit GlyphSource(const GrFont& font);
    ~GlyphSource();

    /// For a Type 3 font only the text.
    const FoundGlyph& glyphFor(const DecodedChar& character);
    /// A code of a Type 3 font as a letter of a substitute.
    const FoundGlyph& standInFor(const DecodedChar& character);

    /// The embedded or located program that the glyphs come from; null when they come from a substitute.
    const FontProgram* program();

    /// As people write it: "Times New Roman".
    const std::string& familyName();
    bool isBold();
    bool isItalic();
};

}  // namespace folioport::pdfreader
