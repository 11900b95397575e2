/*
 * Gathers a face's line measures, x-height and underline as fractions of the em. The line measures
 * come first from the face itself, then from "hhea", then from "OS/2", and a set whose ascent
 * isn't positive gives way to the one found before.
 */
#include "graphics/fonts/faces/readMetrics.h"

#include <algorithm>
#include <cmath>

#include "graphics/fonts/faces/freeType.h"

#include FT_TRUETYPE_TABLES_H

namespace folioport::graphics {
namespace {

constexpr unsigned useTypographicBit = 1 << 7;
constexpr unsigned firstVersionWithXHeight = 2;
constexpr double usualXHeight = 0.5;
constexpr double usualUnderlinePosition = 0.1;
constexpr double usualUnderlineThickness = 0.05;

// Older "OS/2" tables have no sxHeight, so the top of the unscaled "x" is measured instead: 520
// units in an em of 1000 give 0.52.
double xHeightOf(FT_Face face, const TT_OS2* table) {
    const double em = face->units_per_EM;
    if (table && table->version >= firstVersionWithXHeight && table->sxHeight > 0) return table->sxHeight / em;
    const FT_UInt x = FT_Get_Char_Index(face, 'x');
    return x && loadGlyph(face, x, FT_LOAD_NO_SCALE) == 0 ? face->glyph->metrics.horiBearingY / em : usualXHeight;
}

}  // namespace

FontMetrics readMetrics(FT_Face face) {
    const double em = face->units_per_EM;
    // "hhea" has its descent below zero and usWinDescent above it; the absolute value makes both
    // positive, so -200 in an em of 1000 gives 0.2.
    const auto vertical = [&](int ascent, int descent, int lineGap, const VerticalMetrics& otherwise) {
        return ascent > 0 ? VerticalMetrics{ascent / em, std::abs(descent) / em, std::max(lineGap, 0) / em} : otherwise;
    };
    const auto* header = static_cast<const TT_HoriHeader*>(FT_Get_Sfnt_Table(face, FT_SFNT_HHEA));
    const auto* table = static_cast<const TT_OS2*>(FT_Get_Sfnt_Table(face, FT_SFNT_OS2));

    VerticalMetrics own = vertical(face->ascender, face->descender, 0, {.ascent = 1});
    if (header) own = vertical(header->Ascender, header->Descender, header->Line_Gap, own);
    FontMetrics metrics{own, own, {own.ascent, own.descent}};
    if (table) {
        metrics.typographic = vertical(table->sTypoAscender, table->sTypoDescender, table->sTypoLineGap, own);
        metrics.window = vertical(table->usWinAscent, table->usWinDescent, 0, metrics.window);
        metrics.useTypographic = (table->fsSelection & useTypographicBit) != 0;
    }
    metrics.xHeight = xHeightOf(face, table);
    const bool hasUnderline = face->underline_thickness > 0;
    // The sign turns, as FreeType counts upwards: -100 in an em of 1000 becomes 0.1 below the
    // baseline.
    metrics.underlinePosition = hasUnderline ? -face->underline_position / em : usualUnderlinePosition;
    metrics.underlineThickness = hasUnderline ? face->underline_thickness / em : usualUnderlineThickness;
    return metrics;
}

}  // namespace folioport::graphics
