#include "components/layout/math/MathFont.h"

#include <algorithm>
#include <array>
#include <cmath>

#include <hb-ot.h>

namespace folioport::layout {
namespace {

using Constant = MathFont::Constant;
static_assert(int(Constant::subSuperscriptGapMin) == HB_OT_MATH_CONSTANT_SUB_SUPERSCRIPT_GAP_MIN &&
              int(Constant::lowerLimitBaselineDropMin) == HB_OT_MATH_CONSTANT_LOWER_LIMIT_BASELINE_DROP_MIN &&
              int(Constant::fractionRuleThickness) == HB_OT_MATH_CONSTANT_FRACTION_RULE_THICKNESS &&
              int(Constant::overbarRuleThickness) == HB_OT_MATH_CONSTANT_OVERBAR_RULE_THICKNESS &&
              int(Constant::radicalKernAfterDegree) == HB_OT_MATH_CONSTANT_RADICAL_KERN_AFTER_DEGREE);

hb_direction_t growthDirection(bool upright) { return upright ? HB_DIRECTION_BTT : HB_DIRECTION_LTR; }

}  // namespace

const MathFont& MathFont::standard() {
    static const MathFont& font = *new MathFont;  // outlives every thread
    return font;
}

MathFont::MathFont() : font_(graphics::findFont("DejaVu Math TeX Gyre", false, false, graphics::FontKind::serif)) {
    const std::string_view bytes = font_.file->bytes;
    hb_blob_t* blob = hb_blob_create(bytes.data(), bytes.size(), HB_MEMORY_MODE_READONLY, nullptr, nullptr);
    hb_face_t* face = hb_face_create(blob, font_.file->faceIndex);
    shaper_ = hb_font_create(face);
    hb_font_make_immutable(shaper_);
    unit_ = 1.0 / hb_face_get_upem(face);
    hb_face_destroy(face);
    hb_blob_destroy(blob);
}

double MathFont::operator[](Constant constant) const {
    return hb_ot_math_get_constant(shaper_, static_cast<hb_ot_math_constant_t>(constant)) * unit_;
}

double MathFont::scriptShare(int level) const {
    if (level == 0) return 1;
    const auto constant = level == 1 ? HB_OT_MATH_CONSTANT_SCRIPT_PERCENT_SCALE_DOWN
                                     : HB_OT_MATH_CONSTANT_SCRIPT_SCRIPT_PERCENT_SCALE_DOWN;
    return std::clamp(hb_ot_math_get_constant(shaper_, constant), 50, 100) / 100.0;
}

std::optional<MathFont::Sign> MathFont::sign(char32_t character) const {
    hb_codepoint_t glyph = 0;
    if (!hb_font_get_nominal_glyph(shaper_, character, &glyph)) return std::nullopt;
    return signOf({{glyph}});
}

std::optional<MathFont::Sign> MathFont::stretched(char32_t character, bool upright, double size) const {
    hb_codepoint_t glyph = 0;
    if (!hb_font_get_nominal_glyph(shaper_, character, &glyph)) return std::nullopt;
    std::array<hb_ot_math_glyph_variant_t, 16> variants;
    unsigned count = variants.size();
    hb_ot_math_get_glyph_variants(shaper_, glyph, growthDirection(upright), 0, &count, variants.data());
    for (unsigned i = 0; i < count; ++i) {
        if (variants[i].advance * unit_ >= size) return signOf({{variants[i].glyph}});
    }
    std::vector<Sign::Part> parts = assembled(glyph, upright, size);
    if (parts.empty()) parts.push_back({count > 0 ? variants[count - 1].glyph : glyph});
    return signOf(std::move(parts));
}

/// The extenders are repeated until the parts reach the size; then all joints overlap alike.
std::vector<MathFont::Sign::Part> MathFont::assembled(std::uint32_t glyph, bool upright, double size) const {
    constexpr int mostRepeats = 500;
    std::array<hb_ot_math_glyph_part_t, 8> pieces;
    unsigned count = pieces.size();
    hb_ot_math_get_glyph_assembly(shaper_, glyph, growthDirection(upright), 0, &count, pieces.data(), nullptr);
    const double leastOverlap = hb_ot_math_get_min_connector_overlap(shaper_, growthDirection(upright)) * unit_;

    std::vector<hb_ot_math_glyph_part_t> used;
    double length = 0;
    for (int repeats = 0; count > 0 && repeats < mostRepeats && length - leastOverlap * (used.size() - 1.0) < size;
         ++repeats) {
        used.clear();
        for (unsigned i = 0; i < count; ++i)
            used.insert(used.end(), pieces[i].flags & HB_OT_MATH_GLYPH_PART_FLAG_EXTENDER ? repeats : 1, pieces[i]);
        length = 0;
        for (const auto& piece : used) length += piece.full_advance * unit_;
    }

    std::vector<Sign::Part> parts;
    double place = 0;
    for (const auto& piece : used) {
        parts.push_back({piece.glyph, upright ? 0 : place, upright ? place : 0});
        const double overlap =
            std::min((length - size) / std::max(used.size() - 1.0, 1.0), piece.end_connector_length * unit_);
        place += piece.full_advance * unit_ - std::max(overlap, leastOverlap);
    }
    return parts;
}

MathFont::Sign MathFont::signOf(std::vector<Sign::Part> parts) const {
    Sign sign{.ascent = -HUGE_VAL, .descent = -HUGE_VAL, .inkLeft = HUGE_VAL, .inkRight = -HUGE_VAL};
    for (Sign::Part& part : parts) {
        hb_glyph_extents_t ink{};
        hb_font_get_glyph_extents(shaper_, part.glyph, &ink);
        part.advance = hb_font_get_glyph_h_advance(shaper_, part.glyph) * unit_;
        sign.width = std::max(sign.width, part.x + part.advance);
        sign.ascent = std::max(sign.ascent, part.y + ink.y_bearing * unit_);
        sign.descent = std::max(sign.descent, -part.y - (ink.y_bearing + ink.height) * unit_);
        sign.inkLeft = std::min(sign.inkLeft, part.x + ink.x_bearing * unit_);
        sign.inkRight = std::max(sign.inkRight, part.x + (ink.x_bearing + ink.width) * unit_);
    }
    sign.italicCorrection = hb_ot_math_get_glyph_italics_correction(shaper_, parts.front().glyph) * unit_;
    sign.accentPlace = hb_ot_math_get_glyph_top_accent_attachment(shaper_, parts.front().glyph) * unit_;
    sign.parts = std::move(parts);
    return sign;
}

}  // namespace folioport::layout
