#pragma once

#include <array>
#include <optional>
#include <string>
#include <unordered_map>

#include "components/pdfreader/fonts/GrFont.h"
#include "components/pdfreader/fonts/glyphs/FoundGlyph.h"
#include "components/pdfreader/fonts/glyphs/Substitute.h"

namespace folioport::pdfreader {

/// The one place that chooses the program, the glyph and the text for the codes of a font. It remembers its answers,
/// which live as long as the font.
class GlyphSource {
public:
    explicit GlyphSource(const GrFont& font) : font_(font), family_(font) {}

    /// For a Type 3 font only the text.
    const FoundGlyph& glyphFor(const DecodedChar& character) {
        const FoundGlyph* known = character.length == 1 ? byByte_[character.code] : nullptr;
        return known ? *known : remember(character);
    }
    /// A code of a Type 3 font as a letter of a substitute.
    const FoundGlyph& standInFor(const DecodedChar& character);

    /// The embedded or located program that the glyphs come from; null when they come from a substitute.
    const FontProgram* program();

    /// As people write it: "Times New Roman".
    const std::string& familyName();
    bool isBold() const { return family_.bold; }
    bool isItalic() const { return family_.italic; }

private:
    const FoundGlyph& remember(const DecodedChar& character);
    FoundGlyph find(const DecodedChar& character);
    FoundGlyph chooseGlyph(const DecodedChar& character, std::u32string_view text);
    FoundGlyph glyphInProgram(const DecodedChar& character, const FontProgram& program) const;
    FoundGlyph glyphInSubstitute(const DecodedChar& character, std::u32string_view text);
    const Substitute& substitute();

    const GrFont& font_;
    FontFamily family_;
    std::optional<std::string> familyName_;
    std::optional<const FontProgram*> program_;
    std::optional<Substitute> substitute_;
    std::unordered_map<std::uint64_t, FoundGlyph> found_;  // by length and code
    std::array<const FoundGlyph*, 256> byByte_{};          // the short way there for codes of one byte
    std::unordered_map<std::uint32_t, FoundGlyph> standIns_;
};

}  // namespace folioport::pdfreader
