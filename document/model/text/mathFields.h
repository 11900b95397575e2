/*
 * Holds the list of equation words and the tables that tie equation settings to their RTF words
 * and WordprocessingML names. RtfMath searches mathWords from front to back and with exact case,
 * so its order is free but "msub" and "msSub" are two different words. The Code arrays turn stored
 * numbers into names, the Field arrays use them row by row, and the FieldTable specialisations
 * hand out the right Field array for a record's type. One table serves the settings of a single
 * element, the other those of the whole document.
 */
#pragma once

#include <array>
#include <string_view>

#include "document/model/FieldTable.h"
#include "document/model/text/RtfMath.h"

namespace folioport::document {

/// The words of equation elements. An element has the same name in WordprocessingML, behind "m:" in place of "m".
inline constexpr auto mathWords = std::to_array<std::string_view>(
    {"macc",        "maccPr",       "maln",       "malnScr",      "margPr",    "margSz",     "mbar",        "mbarPr",
     "mbaseJc",     "mbegChr",      "mborderBox", "mborderBoxPr", "mbox",      "mboxPr",     "mchr",        "mcount",
     "mctrlPr",     "md",           "mdeg",       "mdegHide",     "mden",      "mdiff",      "mdPr",        "me",
     "mendChr",     "meqArr",       "meqArrPr",   "mf",           "mfName",    "mfPr",       "mfunc",       "mfuncPr",
     "mgroupChr",   "mgroupChrPr",  "mgrow",      "mhideBot",     "mhideLeft", "mhideRight", "mhideTop",    "mlim",
     "mlimLoc",     "mlimLow",      "mlimLowPr",  "mlimUpp",      "mlimUppPr", "mlit",       "mm",          "mmath",
     "mmathPict",   "mmathPr",      "mmaxDist",   "mmc",          "mmcJc",     "mmcPr",      "mmcs",        "mmPr",
     "mmr",         "mnary",        "mnaryPr",    "mnoBreak",     "mnor",      "mnum",       "mobjDist",    "moMath",
     "moMathPara",  "moMathParaPr", "mopEmu",     "mphant",       "mphantPr",  "mplcHide",   "mpos",        "mr",
     "mrad",        "mradPr",       "mrPr",       "msepChr",      "mshow",     "mshp",       "msPre",       "msPrePr",
     "msSub",       "msSubPr",      "msSubSup",   "msSubSupPr",   "msSup",     "msSupPr",    "mstrikeBLTR", "mstrikeH",
     "mstrikeTLBR", "mstrikeV",     "msub",       "msubHide",     "msup",      "msupHide",   "mtransp",     "mtype",
     "mvertJc",     "mzeroAsc",     "mzeroDesc",  "mzeroWid"});

// Serves both the justification of one equation and the default of the document. The numbers are
// those of RtfMathSpecProp::JustificationCode and begin at 1, so CentredGroup, the default in
// RtfMathProperty, goes by "centerGroup", and there is no row for 0.
inline constexpr Code mathJustifications[] = {
    {1, "", "centerGroup"}, {2, "", "center"}, {3, "", "left"}, {4, "", "right"}};
// Here 0 is a script of its own, "roman", so it must not be taken for a missing value.
inline constexpr Code mathScripts[] = {{0, "", "roman"},         {1, "", "script"},     {2, "", "fraktur"},
                                       {3, "", "double-struck"}, {4, "", "sans-serif"}, {5, "", "monospace"}};
// Bold is 1 and italic is 2, so bold italic is their sum, 3, with the name "bi".
inline constexpr Code mathStyles[] = {{0, "", "p"}, {1, "", "b"}, {2, "", "i"}, {3, "", "bi"}};

// Most rows name the attribute "m:val" outright, because equation elements keep their value in the
// m namespace; the rows of listFields.h pass no attribute. The words of the flag() rows are in
// mathWords too, so IsRtfMathWord is true for "mlit" but false for "mjc", "mscr" or "mbrk", and it
// can't serve as a test for settings. StrikeDown runs from top left to bottom right (TLBR),
// StrikeUp from bottom left to top right (BLTR). CharProperty has no row, although it takes part
// in comparing two records.
inline constexpr auto mathSpecFields = std::to_array<Field<RtfMathSpecProp>>({
    value(&RtfMathSpecProp::Justification, "mjc", mathJustifications).name("m:jc", "m:val"),
    value(&RtfMathSpecProp::Font, "f"),
    field(&RtfMathSpecProp::Break, Rule::Flag, "mbrk").onOff("m:brk", "m:val"),
    value(&RtfMathSpecProp::RowSpacing, "mrSp").number("m:rSp", "m:val"),
    value(&RtfMathSpecProp::RowSpacingRule, "mrSpRule").number("m:rSpRule", "m:val"),
    value(&RtfMathSpecProp::ColumnGap, "mcGp").number("m:cGp", "m:val"),
    value(&RtfMathSpecProp::ColumnGapRule, "mcGpRule").number("m:cGpRule", "m:val"),
    value(&RtfMathSpecProp::ColumnSpacing, "mcSp").number("m:cSp", "m:val"),
    flag(&RtfMathSpecProp::AlignScripts, "malnScr").onOff("m:alnScr", "m:val"),
    flag(&RtfMathSpecProp::HideLeft, "mhideLeft").onOff("m:hideLeft", "m:val"),
    flag(&RtfMathSpecProp::HideTop, "mhideTop").onOff("m:hideTop", "m:val"),
    flag(&RtfMathSpecProp::HideRight, "mhideRight").onOff("m:hideRight", "m:val"),
    flag(&RtfMathSpecProp::HideBottom, "mhideBot").onOff("m:hideBot", "m:val"),
    flag(&RtfMathSpecProp::StrikeHorizontal, "mstrikeH").onOff("m:strikeH", "m:val"),
    flag(&RtfMathSpecProp::StrikeVertical, "mstrikeV").onOff("m:strikeV", "m:val"),
    flag(&RtfMathSpecProp::StrikeDown, "mstrikeTLBR").onOff("m:strikeTLBR", "m:val"),
    flag(&RtfMathSpecProp::StrikeUp, "mstrikeBLTR").onOff("m:strikeBLTR", "m:val"),
    flag(&RtfMathSpecProp::Alignment, "maln").onOff("m:aln", "m:val"),
    flag(&RtfMathSpecProp::Differential, "mdiff").onOff("m:diff", "m:val"),
    flag(&RtfMathSpecProp::NoBreak, "mnoBreak").onOff("m:noBreak", "m:val"),
    flag(&RtfMathSpecProp::OperatorEmulator, "mopEmu").onOff("m:opEmu", "m:val"),
    flag(&RtfMathSpecProp::NormalText, "mnor").onOff("m:nor", "m:val"),
    value(&RtfMathSpecProp::Script, "mscr", mathScripts).name("m:scr", "m:val"),
    value(&RtfMathSpecProp::Style, "msty", mathStyles).name("m:sty", "m:val"),
    flag(&RtfMathSpecProp::Literal, "mlit").onOff("m:lit", "m:val"),
    flag(&RtfMathSpecProp::Show, "mshow").onOff("m:show", "m:val"),
    flag(&RtfMathSpecProp::Transparent, "mtransp").onOff("m:transp", "m:val"),
    flag(&RtfMathSpecProp::ZeroAscent, "mzeroAsc").onOff("m:zeroAsc", "m:val"),
    flag(&RtfMathSpecProp::ZeroDescent, "mzeroDesc").onOff("m:zeroDesc", "m:val"),
    flag(&RtfMathSpecProp::ZeroWidth, "mzeroWid").onOff("m:zeroWid", "m:val"),
});
// A setting added to RtfMathSpecProp needs a row in mathSpecFields as well, or code that goes by
// this table passes it over.
template <>
struct FieldTable<RtfMathSpecProp> : TableOf<mathSpecFields> {};

// Where a line breaks at a binary operator: 2 puts the operator on both sides of the break.
inline constexpr Code mathBreaks[] = {{0, "", "before"}, {1, "", "after"}, {2, "", "repeat"}};
// Goes with "repeat" in mathBreaks, for a minus sign at the break. The mixed pairs are easily
// swapped: 1 is "+-" and 2 is "-+".
inline constexpr Code mathSubtractBreaks[] = {{0, "", "--"}, {1, "", "+-"}, {2, "", "-+"}};
// 0 sets the limits beside the operator as scripts, 1 sets them under and over it.
inline constexpr Code mathNaryLimits[] = {{0, "", "subSup"}, {1, "", "undOvr"}};

/// The font goes out by its name.
inline constexpr auto mathPropertyFields = std::to_array<Field<RtfMathProperty>>({
    value(&RtfMathProperty::BreakBinary, "mbrkBin", mathBreaks).name("m:brkBin", "m:val"),
    value(&RtfMathProperty::BreakBinarySubtract, "mbrkBinSub", mathSubtractBreaks).name("m:brkBinSub", "m:val"),
    value(&RtfMathProperty::DefaultJustification, "mdefJc", mathJustifications).name("m:defJc", "m:val"),
    value(&RtfMathProperty::DisplayDefault, "mdispDef").number("m:dispDef", "m:val"),
    value(&RtfMathProperty::InterSpacing, "minterSp").number("m:interSp", "m:val"),
    value(&RtfMathProperty::IntraSpacing, "mintraSp").number("m:intraSp", "m:val"),
    value(&RtfMathProperty::MarginLeft, "mlMargin").number("m:lMargin", "m:val"),
    value(&RtfMathProperty::Font, "mmathFont"),
    value(&RtfMathProperty::NaryLimits, "mnaryLim", mathNaryLimits).name("m:naryLim", "m:val"),
    value(&RtfMathProperty::PostSpacing, "mpostSp").number("m:postSp", "m:val"),
    value(&RtfMathProperty::PreSpacing, "mpreSp").number("m:preSp", "m:val"),
    value(&RtfMathProperty::MarginRight, "mrMargin").number("m:rMargin", "m:val"),
    value(&RtfMathProperty::SmallFractions, "msmallFrac").number("m:smallFrac", "m:val"),
    value(&RtfMathProperty::WrapIndent, "mwrapIndent").number("m:wrapIndent", "m:val"),
    value(&RtfMathProperty::WrapRight, "mwrapRight").number("m:wrapRight", "m:val"),
});
// None of the words in this table is in mathWords, so IsRtfMathWord refuses them all.
template <>
struct FieldTable<RtfMathProperty> : TableOf<mathPropertyFields> {};

}  // namespace folioport::document
