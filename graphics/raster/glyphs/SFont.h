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
    virtual ~SFont() = default;

    const std::shared_ptr<const SFontFile>& file() const { return file_; }
    bool isSame(const SFontFile& file, const SFontMatrix& glyphMatrix, const SFontMatrix& fontMatrix) const {
        return file_.get() == &file && glyphMatrix_ == glyphMatrix && fontMatrix_ == fontMatrix;
    }

    /// The image holds until the thread looks up the next glyph. The fractions are quarters of a pixel. False for a
    /// glyph that isn't there, and for one so large that its outline is to be filled.
    virtual bool lookupGlyph(std::uint32_t code, int xFrac, int yFrac, SGlyphImage& image) const = 0;
    /// In user space, around the glyph's origin; null for a glyph that isn't there.
    virtual std::unique_ptr<SPath> glyphOutline(std::uint32_t code) const = 0;

protected:
    /// The glyph matrix leads from the em square to pixels, the font matrix to user space; y grows upwards in all.
    SFont(std::shared_ptr<const SFontFile> file, const SFontMatrix& glyphMatrix, const SFontMatrix& fontMatrix)
        : file_(std::move(file)), glyphMatrix_(glyphMatrix), fontMatrix_(fontMatrix) {}

private:
    std::shared_ptr<const SFontFile> file_;
    SFontMatrix glyphMatrix_;
    SFontMatrix fontMatrix_;
};

}  // namespace folioport::graphics
