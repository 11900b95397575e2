#pragma once

#include <array>

#include "document/model/FieldTable.h"
#include "document/model/properties/RtfCharProperty.h"

// Each table lists its fields in the order in which RTF words are written.

namespace folioport::document {

inline constexpr Code animations[] = {{0, "", "none"},    {1, "", "lights"},    {2, "", "blinkBackground"},
                                      {3, "", "sparkle"}, {4, "", "antsBlack"}, {5, "", "antsRed"},
                                      {6, "", "shimmer"}};

inline constexpr Code characterDirections[] = {{1, "rtlch", "true"}, {0, "ltrch", ""}};

inline constexpr Code underlines[] = {{1, "ul", "single"},
                                      {2, "uld", "dotted"},
                                      {3, "uldash", "dash"},
                                      {4, "uldashd", "dotDash"},
                                      {5, "uldashdd", "dotDotDash"},
                                      {6, "uldb", "double"},
                                      {7, "ulhwave", "wavyHeavy"},
                                      {8, "ulldash", "dashLong"},
                                      {9, "ulnone", "none"},
                                      {10, "ulth", "thick"},
                                      {11, "ulthd", "dottedHeavy"},
                                      {12, "ulthdash", "dashedHeavy"},
                                      {13, "ulthdashd", "dashDotHeavy"},
                                      {14, "ulthdashdd", "dashDotDotHeavy"},
                                      {15, "ulthldash", "dashLongHeavy"},
                                      {16, "ululdbwave", "wavyDouble"},
                                      {17, "ulw", "words"},
                                      {18, "ulwave", "wave"}};

inline constexpr Code subscripts[] = {{1, "", "subscript"}};
inline constexpr Code superscripts[] = {{1, "", "superscript"}};

inline constexpr auto characterFields = std::to_array<Field<RtfCharProperty>>({
    field(&RtfCharProperty::RightToLeft, Rule::Switch, {}, characterDirections).name("w:rtl"),
    value(&RtfCharProperty::AnimText, "animtext", animations).name("w:effect"),
    toggle(&RtfCharProperty::Bold, "b").onOff("w:b"),
    toggle(&RtfCharProperty::Caps, "caps").onOff("w:caps"),
    value(&RtfCharProperty::Scaling, "charscalex").number("w:w"),
    field(&RtfCharProperty::CharStyle, Rule::ReadValue, "cs"),
    value(&RtfCharProperty::Down, "dn"),
    toggle(&RtfCharProperty::Emboss, "embo").onOff("w:emboss"),
    value(&RtfCharProperty::CharSpacing, "expndtw").number("w:spacing"),
    value(&RtfCharProperty::FitText, "fittext"),
    value(&RtfCharProperty::Font, "f"),
    value(&RtfCharProperty::FontSize, "fs").number("w:sz"),
    toggle(&RtfCharProperty::Italic, "i").onOff("w:i"),
    toggle(&RtfCharProperty::Imprint, "impr").onOff("w:imprint"),
    value(&RtfCharProperty::Kerning, "kerning").number("w:kern"),
    field(&RtfCharProperty::ComplexScript, Rule::NumberedToggle, "fcs").onOff("w:cs"),
    toggle(&RtfCharProperty::Outline, "outl").onOff("w:outline"),
    toggle(&RtfCharProperty::SmallCaps, "scaps").onOff("w:smallCaps"),
    toggle(&RtfCharProperty::Shadow, "shad").onOff("w:shadow"),
    toggle(&RtfCharProperty::Strike, "strike").onOff("w:strike"),
    field(&RtfCharProperty::DoubleStrike, Rule::NumberedToggle, "striked").onOff("w:dstrike"),
    field(&RtfCharProperty::Subscript, Rule::Flag, "sub", subscripts).name("w:vertAlign"),
    field(&RtfCharProperty::Superscript, Rule::Flag, "super", superscripts).name("w:vertAlign"),
    toggle(&RtfCharProperty::Hidden, "v").onOff("w:vanish"),
    value(&RtfCharProperty::Highlight, "highlight"),
    value(&RtfCharProperty::Color, "cf"),
    field(&RtfCharProperty::UnderlineKind, Rule::ToggleChoice, {}, underlines).name("w:u"),
    value(&RtfCharProperty::UnderlineColor, "ulc"),
    value(&RtfCharProperty::Up, "up"),
    field(&RtfCharProperty::Ligatures),
    field(&RtfCharProperty::EastAsianFont),
    field(&RtfCharProperty::EastAsianSigns),
    field(&RtfCharProperty::ComplexFont),
    field(&RtfCharProperty::ComplexFontSize, Rule::ReadValue, "afs").number("w:szCs"),
    field(&RtfCharProperty::ComplexBold, Rule::ReadFlag, "ab").onOff("w:bCs"),
    field(&RtfCharProperty::ComplexItalic, Rule::ReadFlag, "ai").onOff("w:iCs"),
    field(&RtfCharProperty::OtherLanguage),
});
template <>
struct FieldTable<RtfCharProperty> : TableOf<characterFields> {};

inline constexpr auto characterBorders = std::to_array<BorderField<RtfCharProperty>>({
    {&RtfCharProperty::Border, "chbrdr", "w:bdr"},
});

}  // namespace folioport::document
