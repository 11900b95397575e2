#pragma once

#include <optional>
#include <vector>

#include "graphics/raster/glyphs/GlyphCache.h"
#include "graphics/raster/glyphs/SFontFile.h"

namespace folioport::graphics {

/// The glyph of each character code; a code beyond it is the glyph's own number.
using SCodeToGlyph = std::vector<std::uint16_t>;

/// A font file that FreeType reads.
class SGlyphLibFontFile : public SFontFile {
public:
    struct Program {
        std::shared_ptr<const FontFile> file;
        SCodeToGlyph codeToGlyph;
        bool trueType = false;
    };

    SGlyphLibFontFile(std::unique_ptr<SFontFileID> id, Program program, bool antialias);

    std::unique_ptr<SFont> createSizedFont(const SFontMatrix& glyphMatrix,
                                           const SFontMatrix& fontMatrix) const override;

    const FontFile& fontFile() const { return *program_.file; }
    bool antialias() const { return antialias_; }
    /// Glyph 0 of a TrueType file, its box for what is missing, is never drawn.
    std::optional<std::uint32_t> glyphOf(std::uint32_t code) const;

private:
    Program program_;
    bool antialias_;
};

/// A size of such a file. Its images come from the thread's GlyphCache; only the horizontal fraction counts.
class SGlyphLibFont : public SFont {
public:
    SGlyphLibFont(const SGlyphLibFontFile& file, const SFontMatrix& glyphMatrix, const SFontMatrix& fontMatrix);

    bool lookupGlyph(std::uint32_t code, int xFrac, int yFrac, SGlyphImage& image) const override;
    std::unique_ptr<SPath> glyphOutline(std::uint32_t code) const override;

private:
    const SGlyphLibFontFile& source_;
    GlyphLook look_;
    Matrix toUserSpace_;
};

}  // namespace folioport::graphics
