#include "components/pdfreader/annotations/forms/CachedFieldFonts.h"

#include "components/pdfreader/fonts/FontCache.h"
#include "components/pdfreader/fonts/GlyphSource.h"
#include "components/pdfreader/objects/PdfArray.h"
#include "components/pdfreader/objects/PdfDict.h"
#include "graphics/fonts/faces/Face.h"

namespace folioport::pdfreader {
namespace {

/// Its codes are characters, and those that aren't in use have no width.
PdfObject makeStandInFont(const PdfObject& font, const StandInWidths& widths) {
    // Widths come as a share of the font's size, while "W" counts in thousandths: 0.5 becomes 500.
    constexpr double unitsPerSize = 1000;
    PdfArray entries;
    for (const auto& [character, width] : widths) {
        PdfArray one;
        one.append(PdfObject::real(width * unitsPerSize));
        // Each character gets its own run in "W": its code, then an array of one width, as in 65
        // [500].
        entries.append(PdfObject::integer(character));
        entries.append(std::move(one));
    }
    PdfDict descendant;
    descendant.append("Type", PdfObject::name("Font"));
    descendant.append("Subtype", PdfObject::name("CIDFontType2"));
    descendant.append("BaseFont", font.dictGet("BaseFont"));
    descendant.append("DW", PdfObject::integer(0));
    descendant.append("W", std::move(entries));
    PdfArray descendants;
    descendants.append(std::move(descendant));

    PdfDict standIn;
    standIn.append("Type", PdfObject::name("Font"));
    standIn.append("Subtype", PdfObject::name("Type0"));
    standIn.append("BaseFont", font.dictGet("BaseFont"));
    standIn.append("Encoding", PdfObject::name("Identity-H"));
    standIn.append("ToUnicode", PdfObject::name("Identity-H"));
    standIn.append("DescendantFonts", std::move(descendants));
    return standIn;
}

// The high byte comes first, so U+20AC becomes 0x20 0xAC. Characters above U+FFFF don't fit and
// must be kept out by the caller.
std::string codeInStandInFont(char32_t character) {
    return {static_cast<char>(character >> 8), static_cast<char>(character)};
}

}  // namespace

std::optional<FieldGlyph> CachedFieldFonts::glyphOf(const PdfObject& font, char32_t character) {
    constexpr std::size_t mostTriedCodes = 1 << 20;  // further fonts seem to have no characters
    const GrFont& found = find(font);
    // The entry is made even when the limit is reached. It then stays empty, and the font isn't
    // tried again.
    const auto [known, isNew] = glyphs_.try_emplace(&found);
    if (isNew && triedCodes_ < mostTriedCodes) known->second = glyphsOf(found);
    const auto glyph = known->second.find(character);
    if (glyph == known->second.end()) return std::nullopt;
    return glyph->second;
}

std::optional<FieldGlyph> CachedFieldFonts::standInFor(const PdfObject& font, char32_t character) {
    constexpr char32_t lastCharacter = 0xFFFF;
    // No widths are known yet at this point; this variant of the font serves only to find glyphs.
    const GrFont& standIn = find(standInFont(font, {}));
    if (character > lastCharacter || !standIn.isComposite()) return std::nullopt;
    const std::string code = codeInStandInFont(character);
    const FoundGlyph& glyph = standIn.glyphs().glyphFor(standIn.decodeNextChar(code));
    if (!glyph.hasInk) return std::nullopt;
    const graphics::Face& face = graphics::Face::of(*glyph.file);
    // The width has to come from the face, as the probed font was made without widths and would
    // say 0.
    return FieldGlyph{code, face.advance(glyph.id) / face.unitsPerEm(), true};
}

PdfObject CachedFieldFonts::standInFont(const PdfObject& font, const StandInWidths& widths) {
    // The zero byte parts the name from the codes that follow. Widths are left out of the key,
    // since standInFor() derives them from the font and the character.
    std::string key = std::string(font.dictGet("BaseFont").asName()) + '\0';
    for (const auto& [character, width] : widths) key += codeInStandInFont(character);
    return cache_.ownDictionary(key, [&] { return makeStandInFont(font, widths); });
}

double CachedFieldFonts::widthOf(const PdfObject& font, std::uint8_t code) {
    return find(font).decodeNextChar(std::string(1, static_cast<char>(code))).width;
}

/// Tries all codes of one or two bytes. One without a width has no glyph: so a subset marks what it left out.
CachedFieldFonts::Glyphs CachedFieldFonts::glyphsOf(const GrFont& font) {
    Glyphs glyphs;
    // A composite font is tried with all 65536 codes, a simple one with 256: there the step of
    // 0x100 changes only the first byte. Sixteen composite fonts thus use up the limit in
    // glyphOf().
    for (unsigned code = 0; code <= 0xFFFF; ++triedCodes_) {
        const std::string bytes{static_cast<char>(code >> 8), static_cast<char>(code)};
        const DecodedChar decoded = font.decodeNextChar(bytes);
        // Codes that stand for several characters, such as ligatures, are passed over. If two
        // codes give the same character, the lower one stays.
        if (const std::u32string text = font.textOf(decoded); text.size() == 1 && decoded.width > 0)
            glyphs.try_emplace(text[0], bytes.substr(0, decoded.length), decoded.width);
        code += font.isComposite() ? 1 : 0x100;
    }
    return glyphs;
}

// Fonts that can't be read all lead to the one fallback, and so share its table of glyphs.
const GrFont& CachedFieldFonts::find(const PdfObject& font) {
    const GrFont* found = cache_.find(font);
    return found ? *found : cache_.fallback();
}

}  // namespace folioport::pdfreader
