/*
 * Serves character codes at one size by turning a code into a glyph number and asking elsewhere
 * for the result. Images come from the thread's GlyphCache under look_, outlines from the face,
 * carried to user space by toUserSpace_. Both ways begin with glyphOf(), so they agree on which
 * codes have no glyph.
 */
#include "graphics/raster/glyphs/SGlyphLibFont.h"

#include "graphics/fonts/faces/Face.h"
#include "graphics/raster/shapes/SPath.h"

namespace folioport::graphics {

SGlyphLibFontFile::SGlyphLibFontFile(std::unique_ptr<SFontFileID> id, Program program, bool antialias)
    : SFontFile(std::move(id)), program_(std::move(program)), antialias_(antialias) {}

std::unique_ptr<SFont> SGlyphLibFontFile::createSizedFont(const SFontMatrix& glyphMatrix,
                                                          const SFontMatrix& fontMatrix) const {
    // The font's constructor calls shared_from_this(), which throws unless a shared_ptr already
    // owns this file.
    return std::make_unique<SGlyphLibFont>(*this, glyphMatrix, fontMatrix);
}

std::optional<std::uint32_t> SGlyphLibFontFile::glyphOf(std::uint32_t code) const {
    // With a table of 256 entries, code 65 gives what entry 65 holds, but code 300 gives glyph
    // 300.
    const std::uint32_t glyph = code < program_.codeToGlyph.size() ? program_.codeToGlyph[code] : code;
    if (program_.trueType && glyph == 0) return std::nullopt;
    return glyph;
}

// In a face's outlines and in pixels y grows downwards.
SGlyphLibFont::SGlyphLibFont(const SGlyphLibFontFile& file, const SFontMatrix& glyphMatrix,
                             const SFontMatrix& fontMatrix)
    : SFont(file.shared_from_this(), glyphMatrix, fontMatrix),
      source_(file),
      look_{.matrix = {glyphMatrix[0], -glyphMatrix[1], -glyphMatrix[2], glyphMatrix[3]},
            .antialiased = file.antialias()},
      toUserSpace_{fontMatrix[0], fontMatrix[1], -fontMatrix[2], -fontMatrix[3]} {}

bool SGlyphLibFont::lookupGlyph(std::uint32_t code, int xFrac, int, SGlyphImage& image) const {
    const auto glyph = source_.glyphOf(code);
    if (!glyph) return false;
    // Where fractions don't show, the places within a pixel share one cached image.
    const int xFraction = GlyphCache::heedsFractions(look_) ? xFrac : 0;
    const auto found = GlyphCache::ofThread().find(source_.fontFile(), *glyph, look_, xFraction, 0);
    // On failure the caller's image stays as it was.
    if (found) image = *found;
    return found.has_value();
}

std::unique_ptr<SPath> SGlyphLibFont::glyphOutline(std::uint32_t code) const {
    const auto glyph = source_.glyphOf(code);
    const auto outline = glyph ? Face::of(source_.fontFile()).outline(*glyph) : std::nullopt;
    if (!outline) return nullptr;
    Path path;
    path.append(*outline, toUserSpace_);
    return std::make_unique<SPath>(std::move(path));
}

}  // namespace folioport::graphics
