#pragma once

#include <string>
#include <vector>

#include "components/xps/markup/Element.h"
#include "components/xps/markup/units.h"
#include "components/xps/package/Package.h"
#include "graphics/fonts/shapeText.h"

namespace folioport::xps {

/// The glyphs of a Glyphs element at their places.
struct GlyphLine {
    std::vector<graphics::ShapedRun> runs;  // more than one only in a stand-in
    Matrix turn;                            // from the glyphs' coordinates into the element's
    double em = 0;
    std::string family;
    std::int32_t style = 0;  // bits of IKwRenderer::Style

    /// Without its font the text is set in a stand-in.
    static GlyphLine read(const Element& glyphs, Package& package);

    /// Around all glyphs, in the element's coordinates.
    Box bounds() const;
};

}  // namespace folioport::xps
