#pragma once

#include <vector>

#include "graphics/fonts/findFont.h"

struct hb_font_t;

namespace folioport::layout {

/// The font of equations, with what its table "MATH" tells. Lengths are in em, y grows upwards. Any thread may use it.
class MathFont {
public:
    /// The constants of the table, by their numbers in it.
    enum class Constant {
        displayOperatorMinHeight = 3,
        axisHeight = 5,
        accentBaseHeight = 6,
        subscriptShiftDown = 8,
        subscriptTopMax,
        subscriptBaselineDropMin,
        superscriptShiftUp,
        superscriptBottomMin = 13,
        superscriptBaselineDropMax,
        subSuperscriptGapMin,
        spaceAfterScript = 17,
        upperLimitGapMin,
        upperLimitBaselineRiseMin,
        lowerLimitGapMin,
        lowerLimitBaselineDropMin,
        fractionNumeratorShiftUp = 32,
        fractionNumeratorDisplayStyleShiftUp,
        fractionDenominatorShiftDown,
        fractionDenominatorDisplayStyleShiftDown,
        fractionNumeratorGapMin,
        fractionNumDisplayStyleGapMin,
        fractionRuleThickness,
        overbarVerticalGap = 43,
        overbarRuleThickness,
        radicalVerticalGap = 49,
        radicalDisplayStyleVerticalGap,
        radicalRuleThickness,
        radicalExtraAscender,
        radicalKernBeforeDegree,
        radicalKernAfterDegree
    };

    /// One glyph, or several that make one large sign.
    struct Sign {
        struct Part {
            std::uint32_t glyph = 0;
            double x = 0, y = 0, advance = 0;
        };

        std::vector<Part> parts;
        double width = 0;
        double ascent = 0, descent = 0;  // of its ink
        double inkLeft = 0, inkRight = 0;
        double italicCorrection = 0;
        double accentPlace = 0;
    };

    static const MathFont& standard();

    const graphics::Font& font() const { return font_; }
    double operator[](Constant constant) const;
    /// The size of scripts at level 1, and of theirs at level 2, as a share of the equation's.
    double scriptShare(int level) const;

    /// Nothing for a character that the font lacks.
    std::optional<Sign> sign(char32_t character) const;
    /// The smallest form that is at least so high, or so wide; else the largest.
    std::optional<Sign> stretched(char32_t character, bool upright, double size) const;

private:
    MathFont();
    Sign signOf(std::vector<Sign::Part> parts) const;
    std::vector<Sign::Part> assembled(std::uint32_t glyph, bool upright, double size) const;

    graphics::Font font_;
    hb_font_t* shaper_;  // ends with the process, as this does
    double unit_;
};

}  // namespace folioport::layout
