#pragma once

#include <optional>

#include "components/pdfreader/content/GrState.h"
#include "components/pdfreader/objects/PdfObject.h"

namespace folioport::pdfreader {

class FontCache;

/// What a graphics-state dictionary sets, but for its soft mask. Overprint and transfer functions have no effect.
struct ExtGState {
    static ExtGState read(const PdfObject& dictionary, FontCache& fonts);
    void applyTo(GrState& state) const;

    std::optional<double> lineWidth;
    std::optional<graphics::SLineCap> cap;
    std::optional<graphics::SLineJoin> join;
    std::optional<double> miterLimit;
    std::optional<std::shared_ptr<const GrDash>> dash;
    std::optional<const GrFont*> font;
    std::optional<double> fontSize;
    std::optional<graphics::SBlendMode> blendMode;
    std::optional<double> fillOpacity;
    std::optional<double> strokeOpacity;
};

/// An unknown number gives the default.
graphics::SLineCap lineCapOf(const PdfObject& number);
graphics::SLineJoin lineJoinOf(const PdfObject& number);
/// Null for a solid line.
std::shared_ptr<const GrDash> dashOf(const PdfObject& lengths, const PdfObject& phase);
/// Helvetica in place of a font that is missing or of no use.
const GrFont& fontOf(const PdfObject& dictionary, FontCache& fonts, const PdfObject& neighbours = PdfObject::null());

}  // namespace folioport::pdfreader
