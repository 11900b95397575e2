#pragma once

#include "components/docxrenderer/page/DrawnPage.h"

namespace folioport::docxrenderer {

/// The upright box around the glyph's advance, from 0.8 em above its base line to 0.2 em below.
graphics::Box boxOf(const PageGlyph& glyph, const Look& look);

inline graphics::Box boxOf(const DrawnPage& page, const PageGlyph& glyph) {
    return boxOf(glyph, page.looks[glyph.look]);
}

/// The part of that box without which nothing of the glyph can be read.
graphics::Box coreOf(const PageGlyph& glyph, const Look& look);

/// Makes the glyph reach over another of its cluster, unless that stands elsewhere.
void widenOver(PageGlyph& glyph, const PageGlyph& other, const Look& look);

/// These two give what a look holds: values in their range, and without the noise that would tell equal looks apart.
double lookAngle(double degrees);
double lookSize(double size);

/// By how many degrees clockwise the page must be turned for most of its glyphs to stand upright: 0, 90, 180 or 270.
int uprightTurn(const DrawnPage& page);

/// Moves all glyphs, and gives their looks the new sizes and angles. The matrix may shift, turn, and scale evenly.
void transformGlyphs(DrawnPage& page, const graphics::Matrix& matrix);

}  // namespace folioport::docxrenderer
