#include "graphics/drawing/runOutline.h"

#include "graphics/fonts/glyphOutline.h"

namespace folioport::graphics {

Path runOutline(const GlyphRun& run, double size) {
    Path outline;
    if (!run.font) return outline;
    for (const Glyph& glyph : run.glyphs)
        outline.append(glyphOutline(run.font, glyph.id), glyphMatrix(run, glyph, size));
    return outline;
}

}  // namespace folioport::graphics
