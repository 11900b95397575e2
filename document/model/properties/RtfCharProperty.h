#pragma once

#include "document/model/properties/RtfBorder.h"
#include "document/model/properties/RtfShading.h"

namespace folioport::document {

/// The formatting of characters. Equal records join runs. A flag is unset, 0 (switched off) or 1.
struct RtfCharProperty {
    enum UnderlineCode {
        UnderlineSingle = 1,
        UnderlineDotted,
        UnderlineDash,
        UnderlineDotDash,
        UnderlineDotDotDash,
        UnderlineDouble,
        UnderlineHeavyWave,
        UnderlineLongDash,
        UnderlineNone,  // takes away the underline of a lower layer
        UnderlineThick,
        UnderlineThickDotted,
        UnderlineThickDash,
        UnderlineThickDashDot,
        UnderlineThickDashDotDot,
        UnderlineThickLongDash,
        UnderlineDoubleWave,
        UnderlineWords,
        UnderlineWave
    };

    Number RightToLeft;
    Number AnimText;  // 0 to 6
    Number Bold;
    Number Caps;
    Number Scaling;    // width in percent
    Number CharStyle;  // number of a character style
    Number Down;       // half-points
    Number Emboss;
    Number CharSpacing;  // twips
    Number FitText;      // width in twips; -1 goes on with the region of the run before
    Number Font;         // number of a font in RtfFontTable
    Number FontSize;     // half-points
    Number Italic;
    Number Imprint;
    Number Kerning;    // from this size on, in half-points
    Number Ligatures;  // the optional ones of the font
    Number ComplexScript;
    Number Outline;
    Number SmallCaps;
    Number Shadow;
    Number Strike;
    Number DoubleStrike;
    Number Subscript;
    Number Superscript;
    Number Hidden;
    Number Highlight;  // references into RtfColorTable
    Number Color;
    Number UnderlineKind;  // UnderlineCode
    Number UnderlineColor;
    Number Up;  // half-points

    /// What characters of other scripts use instead. A reader of WordprocessingML applies these to the fields above and
    /// clears them before a run is done; RTF says them of the text that runs from right to left.
    Number EastAsianFont;
    Number EastAsianSigns;  // quotes, dashes and the like are East Asian too
    Number ComplexFont;
    Number ComplexFontSize;
    Number ComplexBold;
    Number ComplexItalic;
    Number OtherLanguage;  // the text isn't English; only the numbers of lists ask

    RtfBorder Border;
    RtfShading Shading;

    /// What a run has that names nothing: 12 points in RTF, 10 points in WordprocessingML.
    void SetDefaultRtf();
    void SetDefaultOOX();
    /// Lays `upper` over this record: what it sets wins.
    void Merge(const RtfCharProperty& upper);
    bool operator==(const RtfCharProperty&) const = default;
};

}  // namespace folioport::document
