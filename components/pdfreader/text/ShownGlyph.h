#pragma once

#include <span>
#include <vector>

#include "components/pdfreader/content/GrState.h"
#include "components/pdfreader/fonts/GlyphSource.h"
#include "components/pdfreader/fonts/GrFont.h"

namespace folioport::pdfreader {

/// One code of a shown string, in the font of the state.
struct ShownGlyph {
    DecodedChar character;
    Point origin;  // of its outline, in user space
};

using ShownGlyphs = std::span<const ShownGlyph>;

/// Takes the glyphs off a string that is shown at `point`, until the list has `most`, and answers the point behind
/// them. A font must be set.
Point placeGlyphs(const GrTextState& text, std::string_view& bytes, Point point, std::vector<ShownGlyph>& glyphs,
                  std::size_t most = SIZE_MAX);

/// The point behind a gap of a TJ array, which counts backwards in thousandths of the size.
Point pointAfterGap(const GrTextState& text, double gap, Point point);

/// From text space at size 1 to user space, without a shift.
Matrix sizedTextMatrix(const GrTextState& text);

/// From the em square of glyphOutline() to user space.
Matrix outlineMatrix(const Matrix& sizedText, const FoundGlyph& glyph, Point origin);

/// The glyphs as one path in user space, to fill by the non-zero rule.
GrPath outlineOf(const GrTextState& text, ShownGlyphs glyphs);

}  // namespace folioport::pdfreader
