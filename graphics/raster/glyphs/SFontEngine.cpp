/*
 * Keeps sized fonts in a short list, the last used first, and finds them by file and matrices.
 * fontFor() works out the glyph matrix and has the file make a font when no equal one is there.
 * findFontFile() searches the same list, so a file is found only while one of its fonts is kept.
 */
#include "graphics/raster/glyphs/SFontEngine.h"

#include <algorithm>

namespace folioport::graphics {
namespace {

constexpr double smallestGlyphMeasure = 0.01;

SFontMatrix glyphMatrixOf(const SFontMatrix& fontMatrix, const Matrix& transform) {
    const auto [a, b, c, d] = fontMatrix;
    const Matrix toPixels = Matrix{a, b, c, d}.then(transform);
    // Negated so that a NaN determinant also gets the tiny fallback matrix.
    if (!(std::abs(toPixels.determinant()) >= smallestGlyphMeasure)) {
        return {smallestGlyphMeasure, 0, 0, smallestGlyphMeasure};
    }
    return {toPixels.a, -toPixels.b, toPixels.c, -toPixels.d};
}

}  // namespace

std::shared_ptr<const SFontFile> SFontEngine::findFontFile(const SFontFileID& id) const {
    const auto found = std::ranges::find_if(fonts_, [&](const auto& font) { return font->file()->id().isSame(id); });
    return found == fonts_.end() ? nullptr : (*found)->file();
}

SFont& SFontEngine::fontFor(const SFontFile& file, const SFontMatrix& fontMatrix, const Matrix& transform) {
    const SFontMatrix glyphMatrix = glyphMatrixOf(fontMatrix, transform);
    const auto found =
        std::ranges::find_if(fonts_, [&](const auto& font) { return font->isSame(file, glyphMatrix, fontMatrix); });
    if (found != fonts_.end()) {
        std::rotate(fonts_.begin(), found, found + 1);
    } else {
        fonts_.insert(fonts_.begin(), file.createSizedFont(glyphMatrix, fontMatrix));
        // The seventeenth font pushes out the one unused for longest, and references to that one
        // end here.
        if (fonts_.size() > keptFonts) fonts_.pop_back();
    }
    return *fonts_.front();
}

}  // namespace folioport::graphics
