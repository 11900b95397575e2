#include "graphics/raster/glyphs/fillGlyph.h"

#include "graphics/fonts/glyphOutline.h"
#include "interfaces/drawing/GlyphRun.h"

namespace folioport::graphics {
namespace {

/// Glyph and stroke are filled as one, so that a translucent paint doesn't count twice. They must turn the same way.
void addBoldStroke(SRasterizer& rasterizer, Path& outline, double pixelsOfEm) {
    rasterizer.setTransform(Matrix::scaling(pixelsOfEm, pixelsOfEm));
    rasterizer.setLineStyle({.width = GlyphRun::emboldening});
    outline.append(rasterizer.outlineStroke(outline));
}

}  // namespace

void fillGlyph(SRasterizer& rasterizer, const std::shared_ptr<const FontFile>& font, std::uint32_t id,
               const GlyphLook& look) {
    if (const auto placed = GlyphCache::ofThread().place(*font, id, look)) {
        return rasterizer.blitGlyphImage(placed->x, placed->y, placed->image);
    }
    Path outline = glyphOutline(font, id);
    rasterizer.pushState();
    if (look.embolden) addBoldStroke(rasterizer, outline, look.matrix.scale());
    rasterizer.setTransform(look.matrix);
    rasterizer.drawFill(outline, FillRule::nonZero);
    rasterizer.popState();
}

}  // namespace folioport::graphics
