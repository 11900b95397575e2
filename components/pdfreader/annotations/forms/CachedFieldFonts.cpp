#include "components/pdfreader/annotations/forms/CachedFieldFonts.h"

#include "components/pdfreader/fonts/FontCache.h"

namespace folioport::pdfreader {

std::optional<FieldGlyph> CachedFieldFonts::glyphOf(const PdfObject& font, char32_t character) {
    constexpr std::size_t mostTriedCodes = 1 << 20;  // further fonts seem to have no characters
    const GrFont& found = find(font);
    const auto [known, isNew] = glyphs_.try_emplace(&found);
    if (isNew && triedCodes_ < mostTriedCodes) known->second = glyphsOf(found);
    const auto glyph = known->second.find(character);
    if (glyph == known->second.end()) return std::nullopt;
    return glyph->second;
}

double CachedFieldFonts::widthOf(const PdfObject& font, std::uint8_t code) {
    return find(font).decodeNextChar(std::string(1, static_cast<char>(code))).width;
}

/// Tries all codes of one or two bytes. One without a width has no glyph: so a subset marks what it left out.
CachedFieldFonts::Glyphs CachedFieldFonts::glyphsOf(const GrFont& font) {
    Glyphs glyphs;
    for (unsigned code = 0; code <= 0xFFFF; ++triedCodes_) {
        const std::string bytes{static_cast<char>(code >> 8), static_cast<char>(code)};
        const DecodedChar decoded = font.decodeNextChar(bytes);
        if (const std::u32string text = font.textOf(decoded); text.size() == 1 && decoded.width > 0)
            glyphs.try_emplace(text[0], bytes.substr(0, decoded.length), decoded.width);
        code += font.isComposite() ? 1 : 0x100;
    }
    return glyphs;
}

const GrFont& CachedFieldFonts::find(const PdfObject& font) {
    const GrFont* found = cache_.find(font);
    return found ? *found : cache_.fallback();
}

}  // namespace folioport::pdfreader
