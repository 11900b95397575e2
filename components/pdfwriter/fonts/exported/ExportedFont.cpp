/*
 * Turns a run's glyphs into codes with widths. Each glyph keeps the code it came with, and the
 * widths are looked up in the metrics. For a vertical font the vertical advance then takes the
 * width's place.
 */
#include "components/pdfwriter/fonts/exported/ExportedFont.h"

#include "graphics/drawing/geometry.h"

namespace folioport::pdfwriter {

std::span<const CodedGlyph> ExportedFont::encode(const GlyphRun& run, double size) {
    coded_.clear();
    for (const Glyph& glyph : run.glyphs) {
        coded_.push_back({.font = reference_,
                          .code = glyph.code,
                          .width = widthOf(glyph, size),
                          .isStretched = true,
                          .codeLength = glyph.codeLength});
        if (metrics_.isVertical) makeVertical(coded_.back(), glyph.cid);
    }
    if (run.hasActualText) {
        coded_.front().spanLength = coded_.size();
        coded_.front().actualText = run.text;
    }
    return coded_;
}

double ExportedFont::widthOf(const Glyph& glyph, double size) const {
    if (const auto* listed = metrics_.widths.find(metrics_.isComposite ? glyph.cid : glyph.code))
        return listed->front();
    // With nothing listed and no default, the glyph's own advance is scaled to thousandths of the
    // size: 1.764 at 10 points gives 500.
    return metrics_.defaultWidth.value_or(1000 * glyph.advance / (size * graphics::millimetresPerPoint));
}

void ExportedFont::makeVertical(CodedGlyph& coded, std::uint16_t cid) const {
    // This needs the horizontal width, so it comes before the advance overwrites it: 1000 puts x
    // at 500.
    const MetricRanges::Values usual{metrics_.defaultVerticalAdvance, coded.width / 2, metrics_.defaultOriginY};
    const MetricRanges::Values* listed = metrics_.verticals.find(cid);
    const auto [advance, x, y] = listed ? *listed : usual;
    coded.width = advance;
    coded.verticalOrigin = {x, y};
}

}  // namespace folioport::pdfwriter
