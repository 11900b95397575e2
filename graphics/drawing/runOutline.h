#pragma once

#include "graphics/drawing/Path.h"
#include "interfaces/drawing/GlyphRun.h"

namespace folioport::graphics {

/// From the em square of glyphOutline() to the glyph's place, with its stretch and the run's slant. The size is in
/// points.
inline Matrix glyphMatrix(const GlyphRun& run, const Glyph& glyph, double size) {
    const double em = size * millimetresPerPoint;
    return {em * glyph.stretch, 0, run.slant ? -em * GlyphRun::slanting : 0, em, glyph.x, glyph.y};
}

/// All glyphs of a run at their places, as one path to fill by the non-zero rule; not emboldened.
Path runOutline(const GlyphRun& run, double size);

}  // namespace folioport::graphics
