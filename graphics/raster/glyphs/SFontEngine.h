#pragma once

#include <memory>
#include <vector>

#include "graphics/raster/glyphs/SGlyphLibEngine.h"

namespace folioport::graphics {

/// The fonts of one raster device, used by one thread: it opens font files, and keeps the sizes that were used last.
class SFontEngine : public SGlyphLibEngine {
public:
    static constexpr std::size_t keptFonts = 16;

    SFontEngine(bool enableGlyphLib, bool antialias) : SGlyphLibEngine(enableGlyphLib, antialias) {}

    /// Null unless one of the kept fonts is made of it.
    std::shared_ptr<const SFontFile> findFontFile(const SFontFileID& id) const;

    /// The font matrix leads from the em square to user space, the transform from there to pixels. The font holds as
    /// long as it is kept.
    SFont& fontFor(const SFontFile& file, const SFontMatrix& fontMatrix, const Matrix& transform);

private:
    std::vector<std::unique_ptr<SFont>> fonts_;  // the last used first
};

}  // namespace folioport::graphics
