#pragma once

#include <array>

#include "document/model/FieldTable.h"
#include "document/model/properties/RtfParagraphProperty.h"

namespace folioport::document {

inline constexpr Code alignments[] = {{1, "qc", "center"},          {2, "qj", "both"},         {3, "ql", "left"},
                                      {4, "qr", "right"},           {5, "qd", "distribute"},   {6, "qk0", "lowKashida"},
                                      {7, "qk10", "mediumKashida"}, {8, "qk20", "highKashida"}};
inline constexpr Code fontAlignments[] = {{1, "faauto", "auto"},      {2, "fahang", "top"},   {3, "facenter", "center"},
                                          {4, "faroman", "baseline"}, {5, "favar", "bottom"}, {6, "fafixed", "bottom"}};
inline constexpr Code paragraphDirections[] = {{1, "rtlpar", ""}, {0, "ltrpar", ""}};
inline constexpr Code widowControls[] = {{1, "widctlpar", ""}, {0, "nowidctlpar", ""}};
inline constexpr Code gridSnaps[] = {{0, "nosnaplinegrid", ""}};
inline constexpr Code textBoxWraps[] = {{1, "txbxtwno", "none"},
                                        {2, "txbxtwalways", "allLines"},
                                        {3, "txbxtwfirstlast", "firstAndLastLine"},
                                        {4, "txbxtwfirst", "firstLineOnly"},
                                        {5, "txbxtwlast", "lastLineOnly"}};
inline constexpr Code paragraphTextFlows[] = {{1, "frmtxlrtb", "lrTb"},
                                              {2, "frmtxtbrl", "tbRl"},
                                              {3, "frmtxbtlr", "btLr"},
                                              {4, "frmtxlrtbv", "lrTbV"},
                                              {5, "frmtxtbrlv", "tbRlV"}};

inline constexpr auto paragraphFields = std::to_array<Field<RtfParagraphProperty>>({
    toggle(&RtfParagraphProperty::AutoHyphenation, "hyphpar").offOn("w:suppressAutoHyphens"),
    flag(&RtfParagraphProperty::InTable, "intbl"),
    value(&RtfParagraphProperty::TableDepth, "itap"),
    flag(&RtfParagraphProperty::KeepLines, "keep").onOff("w:keepLines"),
    flag(&RtfParagraphProperty::KeepNext, "keepn").onOff("w:keepNext"),
    field(&RtfParagraphProperty::WidowControl, Rule::Switch, {}, widowControls).onOff("w:widowControl"),
    flag(&RtfParagraphProperty::NoLineNumbers, "noline").onOff("w:suppressLineNumbers"),
    value(&RtfParagraphProperty::OutlineLevel, "outlinelevel").number("w:outlineLvl"),
    flag(&RtfParagraphProperty::PageBreakBefore, "pagebb").onOff("w:pageBreakBefore"),
    field(&RtfParagraphProperty::Style, Rule::ReadValue, "s"),
    choice(&RtfParagraphProperty::Alignment, alignments).name("w:jc"),
    choice(&RtfParagraphProperty::FontAlignment, fontAlignments).name("w:textAlignment"),
    value(&RtfParagraphProperty::FirstIndent, "fi"),
    value(&RtfParagraphProperty::LeftIndent, "li"),
    value(&RtfParagraphProperty::StartIndent, "lin"),
    value(&RtfParagraphProperty::RightIndent, "ri"),
    value(&RtfParagraphProperty::EndIndent, "rin"),
    value(&RtfParagraphProperty::FirstIndentChars, "cufi"),
    value(&RtfParagraphProperty::StartIndentChars, "culi").number("w:ind", "w:leftChars"),
    value(&RtfParagraphProperty::EndIndentChars, "curi").number("w:ind", "w:rightChars"),
    flag(&RtfParagraphProperty::AdjustRight, "adjustright").onOff("w:adjustRightInd"),
    flag(&RtfParagraphProperty::MirrorIndents, "indmirror").onOff("w:mirrorIndents"),
    value(&RtfParagraphProperty::SpaceBefore, "sb").number("w:spacing", "w:before"),
    value(&RtfParagraphProperty::SpaceAfter, "sa").number("w:spacing", "w:after"),
    value(&RtfParagraphProperty::SpaceBeforeAuto, "sbauto").onOff("w:spacing", "w:beforeAutospacing"),
    value(&RtfParagraphProperty::SpaceAfterAuto, "saauto").onOff("w:spacing", "w:afterAutospacing"),
    value(&RtfParagraphProperty::SpaceBeforeLines, "lisb").number("w:spacing", "w:beforeLines"),
    value(&RtfParagraphProperty::SpaceAfterLines, "lisa").number("w:spacing", "w:afterLines"),
    value(&RtfParagraphProperty::LineSpacing, "sl"),
    value(&RtfParagraphProperty::LineSpacingMultiple, "slmult"),
    flag(&RtfParagraphProperty::ContextualSpacing, "contextualspace").onOff("w:contextualSpacing"),
    choice(&RtfParagraphProperty::RightToLeft, paragraphDirections).onOff("w:bidi"),
    flag(&RtfParagraphProperty::NoWordWrap, "nowwrap").offOn("w:wordWrap"),
    flag(&RtfParagraphProperty::NoHangingSigns, "nooverflow").offOn("w:overflowPunct"),
    field(&RtfParagraphProperty::AutoSpaceLetters, Rule::ReadFlag, "aspalpha").onOff("w:autoSpaceDE"),
    field(&RtfParagraphProperty::AutoSpaceDigits, Rule::ReadFlag, "aspnum").onOff("w:autoSpaceDN"),
    field(&RtfParagraphProperty::SnapToGrid, Rule::Switch, {}, gridSnaps).onOff("w:snapToGrid"),
    choice(&RtfParagraphProperty::TextBoxWrap, textBoxWraps).name("w:textboxTightWrap"),
    value(&RtfParagraphProperty::ListOverride, "ls"),
    value(&RtfParagraphProperty::ListLevel, "ilvl"),
    flag(&RtfParagraphProperty::NoOverlap, "absnoovrlp").onOff("w:suppressOverlap"),
    choice(&RtfParagraphProperty::TextFlow, paragraphTextFlows).name("w:textDirection"),
    field(&RtfParagraphProperty::TableStyle, Rule::ReadValue, "yts"),
});
template <>
struct FieldTable<RtfParagraphProperty> : TableOf<paragraphFields> {};

inline constexpr auto paragraphBorders = std::to_array<BorderField<RtfParagraphProperty>>({
    {&RtfParagraphProperty::BorderTop, "brdrt", "w:top"},
    {&RtfParagraphProperty::BorderLeft, "brdrl", "w:left"},
    {&RtfParagraphProperty::BorderBottom, "brdrb", "w:bottom"},
    {&RtfParagraphProperty::BorderRight, "brdrr", "w:right"},
    {&RtfParagraphProperty::BorderBetween, "brdrbtw", "w:between"},
    {&RtfParagraphProperty::BorderBox, "box", ""},  // stands for the four sides
    {&RtfParagraphProperty::BorderBar, "brdrbar", "w:bar"},
});

inline constexpr Code horizontalAnchors[] = {{1, "phmrg", "margin"}, {2, "phpg", "page"}, {3, "phcol", "text"}};
inline constexpr Code horizontalAligns[] = {{1, "posxc", "center"},
                                            {2, "posxi", "inside"},
                                            {3, "posxo", "outside"},
                                            {4, "posxl", "left"},
                                            {5, "posxr", "right"}};
inline constexpr Code verticalAnchors[] = {{1, "pvmrg", "margin"}, {2, "pvpg", "page"}, {3, "pvpara", "text"}};
inline constexpr Code verticalAligns[] = {{1, "posyt", "top"},    {2, "posyil", "inline"}, {3, "posyb", "bottom"},
                                          {4, "posyc", "center"}, {5, "posyin", "inside"}, {6, "posyout", "outside"}};
inline constexpr Code frameWraps[] = {{1, "wrapdefault", "auto"}, {2, "wraparound", "around"},
                                      {3, "wraptight", "tight"},  {4, "wrapthrough", "through"},
                                      {5, "nowrap", "notBeside"}, {6, "overlay", "none"}};
inline constexpr Code dropCaps[] = {{1, "", "drop"}, {2, "", "margin"}};

inline constexpr auto frameFields = std::to_array<Field<RtfFrame>>({
    value(&RtfFrame::Width, "absw").number("w:framePr", "w:w"),
    value(&RtfFrame::Height, "absh").number("w:framePr", "w:h"),
    choice(&RtfFrame::HorizontalAnchor, horizontalAnchors).name("w:framePr", "w:hAnchor"),
    value(&RtfFrame::X, "posx").number("w:framePr", "w:x"),
    choice(&RtfFrame::HorizontalAlign, horizontalAligns).name("w:framePr", "w:xAlign"),
    choice(&RtfFrame::VerticalAnchor, verticalAnchors).name("w:framePr", "w:vAnchor"),
    value(&RtfFrame::Y, "posy").number("w:framePr", "w:y"),
    choice(&RtfFrame::VerticalAlign, verticalAligns).name("w:framePr", "w:yAlign"),
    flag(&RtfFrame::Lock, "abslock").onOff("w:framePr", "w:anchorLock"),
    choice(&RtfFrame::Wrap, frameWraps).name("w:framePr", "w:wrap"),
    value(&RtfFrame::DropCapType, "dropcapt", dropCaps).name("w:framePr", "w:dropCap"),
    value(&RtfFrame::DropCapLines, "dropcapli").number("w:framePr", "w:lines"),
    value(&RtfFrame::SpaceX, "dfrmtxtx").number("w:framePr", "w:hSpace"),
    value(&RtfFrame::SpaceY, "dfrmtxty").number("w:framePr", "w:vSpace"),
    field(&RtfFrame::SpaceAround, Rule::ReadValue, "dxfrtext"),
});
template <>
struct FieldTable<RtfFrame> : TableOf<frameFields> {};

inline constexpr Code tabLeaders[] = {{1, "tldot", "dot"},
                                      {2, "tlmdot", "middleDot"},
                                      {3, "tlhyph", "hyphen"},
                                      {4, "tlul", "underscore"},
                                      {5, "tlth", "heavy"}};
inline constexpr Code tabKinds[] = {{1, "", "left"},         {2, "tqr", "right"}, {3, "tqc", "center"},
                                    {4, "tqdec", "decimal"}, {5, "", "bar"},      {6, "", "clear"}};

/// The position comes with `\tx`, or with `\tb` for a bar.
inline constexpr auto tabFields = std::to_array<Field<RtfTab>>({
    choice(&RtfTab::Leader, tabLeaders).name("w:tab", "w:leader"),
    choice(&RtfTab::Kind, tabKinds).name("w:tab"),
    field(&RtfTab::Position).number("w:tab", "w:pos"),
});
template <>
struct FieldTable<RtfTab> : TableOf<tabFields> {};

}  // namespace folioport::document
