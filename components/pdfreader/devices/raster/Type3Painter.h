#pragma once

#include "components/pdfreader/devices/raster/LayerStack.h"
#include "components/pdfreader/text/SType3FontCache.h"

namespace folioport::pdfreader {

/// Paints the Type 3 glyphs that are only shapes: each procedure runs once for a size, into a layer of its own. Its
/// three operations are those of OutputDev.
class Type3Painter {
public:
    /// Both must outlive it.
    Type3Painter(LayerStack& layers, SType3FontCache& cache) : layers_(layers), cache_(cache) {}

    bool begin(const GrState& state, std::uint32_t code);
    void setBox(GrState& state, const Box& box);
    void end(const GrState& state);

private:
    /// A glyph whose procedure is running.
    struct SType3GlyphFrame {
        SType3FontCache::Key key;
        const GrFont* font;
        Matrix toPixels;  // of the layer that it is painted on
        bool mayBeKept;
        graphics::PixelBox cell;  // around its origin; empty unless it has a layer
        int fineness = 1;
    };

    void blitType3Glyph(const GrState& state, SType3Glyph& glyph);

    LayerStack& layers_;
    SType3FontCache& cache_;
    std::vector<SType3GlyphFrame> frames_;
};

}  // namespace folioport::pdfreader
