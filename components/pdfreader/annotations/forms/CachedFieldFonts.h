/*
 * Implements FieldFonts on top of a FontCache that it borrows. It adds to the cache a table of
 * glyphs per font, filled when the font is first asked for a character.
 */
#pragma once

#include <unordered_map>

#include "components/pdfreader/annotations/forms/FieldFonts.h"

namespace folioport::pdfreader {

class FontCache;
class GrFont;

/// The fonts of a form as the interpreter will read them.
class CachedFieldFonts final : public FieldFonts {
public:
    /// The cache must outlive it.
    explicit CachedFieldFonts(FontCache& cache) : cache_(cache) {}

    std::optional<FieldGlyph> glyphOf(const PdfObject& font, char32_t character) override;
    std::optional<FieldGlyph> standInFor(const PdfObject& font, char32_t character) override;
    PdfObject standInFont(const PdfObject& font, const StandInWidths& widths) override;
    double widthOf(const PdfObject& font, std::uint8_t code) override;

private:
    using Glyphs = std::unordered_map<char32_t, FieldGlyph>;

    Glyphs glyphsOf(const GrFont& font);
    const GrFont& find(const PdfObject& font);

    FontCache& cache_;
    // Keyed by address, so the fonts must stay where they are in the cache for as long as this
    // object is used.
    std::unordered_map<const GrFont*, Glyphs> glyphs_;
    // Counts over all fonts together, not for each one.
    std::size_t triedCodes_ = 0;
};

}  // namespace folioport::pdfreader
