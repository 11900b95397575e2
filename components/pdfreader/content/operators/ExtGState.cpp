/*
 * Turns a graphics-state dictionary into optional settings and writes these onto a state. Reading
 * doesn't look at the state, so one result can be kept and applied many times. A key that is
 * absent or of the wrong type stays empty, and applyTo then leaves its field alone. The
 * conversions of caps, joins and dashes also serve the operators that set them directly.
 */
#include "components/pdfreader/content/operators/ExtGState.h"

#include <algorithm>

#include "components/pdfreader/fonts/FontCache.h"

namespace folioport::pdfreader {
namespace {

std::optional<double> optionalNumber(const PdfObject& object) {
    return object.isNumber() ? std::optional(object.asNumber()) : std::nullopt;
}

// An opacity out of range is drawn to the nearer end: 1.5 becomes 1 and -0.2 becomes 0.
std::optional<double> optionalOpacity(const PdfObject& object) {
    return object.isNumber() ? std::optional(std::clamp(object.asNumber(), 0.0, 1.0)) : std::nullopt;
}

// Keeps the casts to the cap and join enums within 0 to 2; 7 or -1 gives 0.
int lineStyleNumber(const PdfObject& number) { return number.asInt() == 1 || number.asInt() == 2 ? number.asInt() : 0; }

}  // namespace

ExtGState ExtGState::read(const PdfObject& dictionary, FontCache& fonts) {
    ExtGState read{.lineWidth = optionalNumber(dictionary.dictGet("LW")),
                   .miterLimit = optionalNumber(dictionary.dictGet("ML")),
                   .blendMode = GrState::blendModeFromObject(dictionary.dictGet("BM")),
                   .fillOpacity = optionalOpacity(dictionary.dictGet("ca")),
                   .strokeOpacity = optionalOpacity(dictionary.dictGet("CA"))};
    // Without the check a missing "LC" would read as style 0 and reset the cap; the same goes for
    // the join.
    if (const PdfObject& cap = dictionary.dictGet("LC"); cap.isWholeNumber()) read.cap = lineCapOf(cap);
    if (const PdfObject& join = dictionary.dictGet("LJ"); join.isWholeNumber()) read.join = lineJoinOf(join);
    // The entry holds the lengths and the phase, as in [[3 2] 0]. An empty inner array is still a
    // setting, that of a solid line.
    if (const PdfObject& dash = dictionary.dictGet("D"); dash.arrayElement(0).isArray()) {
        read.dash = dashOf(dash.arrayElement(0), dash.arrayElement(1));
    }
    // Font and size are set together or not at all. A font that can't be found still sets the
    // fallback, so the pointer is not null.
    if (const PdfObject& font = dictionary.dictGet("Font"); font.arrayElement(1).isNumber()) {
        read.font = &fontOf(font.arrayElement(0), fonts);
        read.fontSize = font.arrayElement(1).asNumber();
    }
    return read;
}

void ExtGState::applyTo(GrState& state) const {
    const auto apply = [](const auto& given, auto& field) {
        // This asks whether a value was given, not what it is: a dash that was given as null
        // replaces the present one and makes the line solid.
        if (given) field = *given;
    };
    apply(lineWidth, state.line.width);
    apply(cap, state.line.cap);
    apply(join, state.line.join);
    apply(miterLimit, state.line.miterLimit);
    apply(dash, state.line.dash);
    apply(font, state.text.font);
    apply(fontSize, state.text.fontSize);
    apply(blendMode, state.blendMode);
    apply(fillOpacity, state.fill.opacity);
    apply(strokeOpacity, state.stroke.opacity);
}

graphics::SLineCap lineCapOf(const PdfObject& number) { return graphics::SLineCap(lineStyleNumber(number)); }

graphics::SLineJoin lineJoinOf(const PdfObject& number) { return graphics::SLineJoin(lineStyleNumber(number)); }

std::shared_ptr<const GrDash> dashOf(const PdfObject& lengths, const PdfObject& phase) {
    return GrDash::create(lengths.asNumbers().value_or(std::vector<double>()), phase.asNumber());
}

// ExtGState keeps the address of the result, so the font must outlive the settings read from it.
const GrFont& fontOf(const PdfObject& dictionary, FontCache& fonts, const PdfObject& neighbours) {
    const GrFont* font = fonts.find(dictionary, neighbours);
    return font ? *font : fonts.fallback();
}

}  // namespace folioport::pdfreader
