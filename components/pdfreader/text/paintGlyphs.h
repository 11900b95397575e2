#pragma once

#include "components/pdfreader/content/GrInterpreter.h"
#include "components/pdfreader/text/ShownGlyph.h"

namespace folioport::pdfreader {

/// How text is painted in the state's mode and colours.
GlyphRun::Paint paintOfText(const GrState& state);

/// Has the glyphs of a text operator painted: by the device, as outlines in a pattern, or by their procedures.
void paintGlyphs(GrInterpreter& interpreter, ShownGlyphs glyphs);

}  // namespace folioport::pdfreader
