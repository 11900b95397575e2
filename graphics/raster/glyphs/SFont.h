#pragma once

#include <array>
#include <cstdint>
#include <memory>

#include "graphics/raster/glyphs/SGlyphImage.h"

namespace folioport::graphics {

class SFontFile;
class SPath;

/// The numbers a, b, c, d of a matrix that doesn't shift.
using SFontMatrix = std::array<double, 4>;

/// A font file at one size and angle; it gives the images and outlines of character codes.
class SFont {
public:
    /// The glyph matrix leads from the em square to pixels with y growing upwards, the font matrix to user space.
    SFont(std::shared_ptr<const SFontFile> file, const SFontMatrix& glyphMatrix, const SFontMatrix& fontMatrix,
          bool antialiased);

    const std::shared_ptr<const SFontFile>& file() const { return file_; }
    bool isSame(const SFontFile& file, const SFontMatrix& glyphMatrix, const SFontMatrix& fontMatrix) const;

    /// The image holds until the thread looks up the next glyph. The fractions are quarters of a pixel; only xFrac
    /// counts. False for a glyph that isn't there, and for one so large that its outline is to be filled.
    bool lookupGlyph(std::uint32_t code, int xFrac, int yFrac, SGlyphImage& image) const;
    /// In user space, around the glyph's origin; null for a glyph that isn't there.
    std::unique_ptr<SPath> glyphOutline(std::uint32_t code) const;

private:
    std::shared_ptr<const SFontFile> file_;
    SFontMatrix glyphMatrix_;
    SFontMatrix fontMatrix_;
    bool antialiased_;
};

}  // namespace folioport::graphics
