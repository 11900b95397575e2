#pragma once

#include <array>

#include "document/model/FieldTable.h"
#include "document/model/properties/RtfBorder.h"
#include "document/model/properties/RtfShading.h"

namespace folioport::document {

inline constexpr Code borderKinds[] = {{1, "brdrs", "single"},
                                       {2, "brdrth", "thick"},
                                       {3, "brdrsh", "single"},  // with w:shadow
                                       {4, "brdrdb", "double"},
                                       {5, "brdrdot", "dotted"},
                                       {6, "brdrdash", "dashed"},
                                       {7, "brdrhair", "single"},  // of the smallest width
                                       {8, "brdrdashsm", "dashSmallGap"},
                                       {9, "brdrdashd", "dotDash"},
                                       {10, "brdrdashdd", "dotDotDash"},
                                       {11, "brdrdashdot", "dotDash"},
                                       {12, "brdrinset", "inset"},
                                       {13, "brdrnone", "nil"},
                                       {14, "brdroutset", "outset"},
                                       {15, "brdrtriple", "triple"},
                                       {16, "brdrtnthsg", "thinThickSmallGap"},
                                       {17, "brdrthtnsg", "thickThinSmallGap"},
                                       {18, "brdrtnthtnsg", "thinThickThinSmallGap"},
                                       {19, "brdrtnthmg", "thinThickMediumGap"},
                                       {20, "brdrthtnmg", "thickThinMediumGap"},
                                       {21, "brdrtnthtnmg", "thinThickThinMediumGap"},
                                       {22, "brdrtnthlg", "thinThickLargeGap"},
                                       {23, "brdrthtnlg", "thickThinLargeGap"},
                                       {24, "brdrtnthtnlg", "thinThickThinLargeGap"},
                                       {25, "brdrwavy", "wave"},
                                       {26, "brdrwavydb", "doubleWave"},
                                       {27, "brdrdashdotstr", "dashDotStroked"},
                                       {28, "brdremboss", "threeDEmboss"},
                                       {29, "brdrengrave", "threeDEngrave"},
                                       {13, "", "none"}};

inline constexpr auto borderFields = std::to_array<Field<RtfBorder>>({
    choice(&RtfBorder::Kind, borderKinds),
    value(&RtfBorder::Width, "brdrw"),
    value(&RtfBorder::Space, "brsp"),
    value(&RtfBorder::Color, "brdrcf"),
});
template <>
struct FieldTable<RtfBorder> : TableOf<borderFields> {};

/// The twelve patterns have the same names everywhere, behind a prefix that says what is shaded.
#define FOLIOPORT_PATTERNS(prefix, dark)                                                                             \
    {1, prefix "horiz", "thinHorzStripe"}, {2, prefix "vert", "thinVertStripe"},                                     \
        {3, prefix "fdiag", "thinReverseDiagStripe"}, {4, prefix "bdiag", "thinDiagStripe"},                         \
        {5, prefix "cross", "thinHorzCross"}, {6, prefix "dcross", "thinDiagCross"}, {7, prefix dark, "horzStripe"}, \
        {8, prefix "dkvert", "vertStripe"}, {9, prefix "dkfdiag", "reverseDiagStripe"},                              \
        {10, prefix "dkbdiag", "diagStripe"}, {11, prefix "dkcross", "horzCross"}, {                                 \
        12, prefix "dkdcross", "diagCross"                                                                           \
    }

inline constexpr Code paragraphPatterns[] = {FOLIOPORT_PATTERNS("bg", "dkhoriz")};
inline constexpr Code characterPatterns[] = {FOLIOPORT_PATTERNS("chbg", "dkhoriz")};
inline constexpr Code rowPatterns[] = {FOLIOPORT_PATTERNS("trbg", "dkhor")};
inline constexpr Code cellPatterns[] = {FOLIOPORT_PATTERNS("clbg", "dkhor"), {13, "clshdrawnil", "nil"}};
/// Read like those of cells.
inline constexpr Code rawCellPatterns[] = {FOLIOPORT_PATTERNS("rawclbg", "dkhor")};
inline constexpr Code stylePatterns[] = {FOLIOPORT_PATTERNS("tsbg", "dkhor")};
#undef FOLIOPORT_PATTERNS

using ShadingFields = std::array<Field<RtfShading>, 4>;

inline constexpr ShadingFields paragraphShadingFields{
    value(&RtfShading::Value, "shading"), choice(&RtfShading::Pattern, paragraphPatterns),
    value(&RtfShading::ForeColor, "cfpat"), value(&RtfShading::BackColor, "cbpat")};
inline constexpr ShadingFields characterShadingFields{
    value(&RtfShading::Value, "chshdng"), choice(&RtfShading::Pattern, characterPatterns),
    value(&RtfShading::ForeColor, "chcfpat"), value(&RtfShading::BackColor, "chcbpat")};
inline constexpr ShadingFields rowShadingFields{
    value(&RtfShading::Value, "trshdng"), choice(&RtfShading::Pattern, rowPatterns),
    value(&RtfShading::ForeColor, "trcfpat"), value(&RtfShading::BackColor, "trcbpat")};
inline constexpr ShadingFields cellShadingFields{
    value(&RtfShading::Value, "clshdng"), choice(&RtfShading::Pattern, cellPatterns),
    value(&RtfShading::ForeColor, "clcfpat"), value(&RtfShading::BackColor, "clcbpat")};
inline constexpr ShadingFields rawCellShadingFields{
    value(&RtfShading::Value, "clshdngraw"), choice(&RtfShading::Pattern, rawCellPatterns),
    value(&RtfShading::ForeColor, "clcfpatraw"), value(&RtfShading::BackColor, "clcbpatraw")};
inline constexpr ShadingFields styleShadingFields{
    value(&RtfShading::Value, "tscellpct"), choice(&RtfShading::Pattern, stylePatterns),
    value(&RtfShading::ForeColor, "tscellcfpat"), value(&RtfShading::BackColor, "tscellcbpat")};

}  // namespace folioport::document
