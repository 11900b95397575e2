#pragma once

#include <array>

#include "components/pdfreader/fonts/GrFont.h"
#include "components/pdfreader/fonts/entries/SimpleEncoding.h"

namespace folioport::graphics {
class CFontFileTrueType;
}

namespace folioport::pdfreader {

/// A simple font: each byte is a code, which names a glyph.
class Gr8BitFont : public GrFont {
public:
    Gr8BitFont(const PdfObject& dictionary, GrFontType subtype, FontCache& cache);

    DecodedChar decodeNextChar(std::string_view bytes) const override;
    std::u32string textOf(const DecodedChar& character) const override { return toUnicode(character.code); }
    std::u32string toUnicode(std::uint8_t code) const;
    /// What the glyph's name alone means, without guessing at numbers.
    std::u32string textOfName(std::uint8_t code) const;

    /// In text space.
    double width(std::uint8_t code) const { return widths_[code]; }
    const SimpleEncoding& encoding() const { return encoding_; }
    /// Empty for a code without a glyph.
    std::string_view encodingName(std::uint8_t code) const { return encoding_.names[code]; }

    /// The glyph of each code in a TrueType program.
    std::array<std::uint16_t, 256> buildCodeToGidMap(const graphics::CFontFileTrueType& program) const;

    /// The procedure of a Type 3 glyph; null when there is none.
    const PdfObject& charProc(std::uint8_t code) const;
    const PdfObject& type3Resources() const { return dictionary().dictGet("Resources"); }
    /// Type 3 fonts have units of their own: this times the font size is how large the letters look.
    double type3SizeFactor() const { return type3SizeFactor_; }

private:
    void takeStandardMetrics();
    void readType3Geometry();
    void readWidths(const PdfObject& widths);
    void takeStandardWidths();
    std::u32string textByEncoding(std::uint8_t code) const;

    SimpleEncoding encoding_;
    bool hasHexadecimalNames_ = false;
    std::array<double, 256> widths_;
    double type3SizeFactor_ = 1;
};

}  // namespace folioport::pdfreader
