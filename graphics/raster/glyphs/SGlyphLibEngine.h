#pragma once

#include <span>
#include <string_view>

#include "graphics/raster/glyphs/SGlyphLibFont.h"

namespace folioport::graphics {

/// Opens font programs with FreeType. Each way answers null for a program that FreeType refuses.
class SGlyphLibEngine {
public:
    using Id = std::unique_ptr<SFontFileID>;
    using Program = std::shared_ptr<const FontFile>;
    using Opened = std::shared_ptr<const SFontFile>;
    /// The name of each code's glyph; empty for none, which is glyph 0.
    using GlyphNames = std::span<const std::string_view, 256>;

    /// An engine that isn't enabled opens nothing.
    SGlyphLibEngine(bool enabled, bool antialias) : enabled_(enabled), antialias_(antialias) {}

    Opened openType1(Id id, Program program, GlyphNames encoding) const;
    Opened openType1C(Id id, Program program, GlyphNames encoding) const;
    Opened openOpenTypeType1C(Id id, Program program, GlyphNames encoding) const;
    /// The codes of these two are CIDs. FreeType maps those of a bare CFF program itself, but not within OpenType.
    Opened openCID(Id id, Program program) const;
    Opened openOpenTypeCFF(Id id, Program program) const;
    Opened openTrueType(Id id, Program program, SCodeToGlyph codeToGlyph) const;

private:
    bool canOpen(const Program& program) const;
    Opened open(Id id, SGlyphLibFontFile::Program program) const;

    bool enabled_;
    bool antialias_;
};

}  // namespace folioport::graphics
