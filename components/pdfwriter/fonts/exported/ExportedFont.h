#pragma once

#include <optional>
#include <span>
#include <vector>

#include "components/pdfwriter/fonts/CodedGlyph.h"
#include "components/pdfwriter/fonts/exported/MetricRanges.h"
#include "interfaces/drawing/GlyphRun.h"

namespace folioport::pdfwriter {

/// A font of another PDF in this one: glyphs are shown by the codes that they had there.
class ExportedFont {
public:
    /// What viewers go by, in thousandths of the font's size.
    struct Metrics {
        MetricRanges widths;  // by CID; in a simple font, by code
        std::optional<double> defaultWidth;
        bool isComposite = false;
        bool isVertical = false;
        MetricRanges verticals;
        double defaultOriginY = 880;
        double defaultVerticalAdvance = -1000;
    };

    ExportedFont(Reference reference, Metrics metrics) : reference_(reference), metrics_(std::move(metrics)) {}

    /// One entry for each glyph, until the next call. The size is in points.
    std::span<const CodedGlyph> encode(const GlyphRun& run, double size);

private:
    double widthOf(const Glyph& glyph, double size) const;
    void makeVertical(CodedGlyph& coded, std::uint16_t cid) const;

    Reference reference_;
    Metrics metrics_;
    std::vector<CodedGlyph> coded_;
};

}  // namespace folioport::pdfwriter
