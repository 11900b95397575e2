#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <variant>
#include <vector>

#include "document/model/drawings/RtfShape.h"

namespace folioport::document {

/// The settings of one element of an equation.
struct RtfMathSpecProp {
    /// One set of codes for all justifications of equations.
    enum JustificationCode { CentredGroup = 1, Centred, Left, Right };

    Number Justification;
    Number Font;
    Number Break;
    Number RowSpacing;
    Number RowSpacingRule;
    Number ColumnGap;
    Number ColumnGapRule;
    Number ColumnSpacing;
    Number AlignScripts;
    Number HideLeft;
    Number HideTop;
    Number HideRight;
    Number HideBottom;
    Number StrikeHorizontal;
    Number StrikeVertical;
    Number StrikeDown;
    Number StrikeUp;
    Number Alignment;
    Number Differential;
    Number NoBreak;
    Number OperatorEmulator;
    Number NormalText;
    Number Script;  // 0 roman, script, fraktur, double-struck, sans-serif, monospace
    Number Style;   // 0 plain, bold, italic, bold italic
    Number Literal;
    Number Show;
    Number Transparent;
    Number ZeroAscent;
    Number ZeroDescent;
    Number ZeroWidth;

    Shared<RtfCharProperty> CharProperty;

    bool operator==(const RtfMathSpecProp&) const = default;
};

struct RtfMath;
using MathItem = std::variant<RtfChar, std::unique_ptr<RtfMath>>;

/// An element of an equation. It has the same name in RTF ("msSup") and in WordprocessingML ("m:sSup"); the name here
/// is the part that they share ("sSup").
struct RtfMath {
    std::string Name;
    std::string Value;  // of an element such as "chr": the text "[" of `{\mbegChr [}`
    RtfMathSpecProp Properties;
    std::vector<MathItem> Elements;
    std::unique_ptr<RtfShape> Picture;  // stands for the equation in programs that know none

    /// These take a whole name; one that belongs to no equation gives false.
    bool SetRtfName(std::string_view word);
    bool SetName(std::string_view elementName);
    static bool IsRtfMathWord(std::string_view word);
    static bool IsOOXMathName(std::string_view elementName);
};

/// The settings for all equations of a document.
struct RtfMathProperty {
    Number BreakBinary;          // 0 before, 1 after, 2 repeat
    Number BreakBinarySubtract;  // 0 "--", 1 "+-", 2 "-+"
    Number DefaultJustification = RtfMathSpecProp::CentredGroup;
    Number DisplayDefault;
    Number InterSpacing;
    Number IntraSpacing;
    Number MarginLeft;
    Number Font;
    Number NaryLimits;  // 0 beside, 1 above and below
    Number PostSpacing;
    Number PreSpacing;
    Number MarginRight;
    Number SmallFractions;
    Number WrapIndent;
    Number WrapRight;

    bool operator==(const RtfMathProperty&) const = default;
};

}  // namespace folioport::document
