/*
 * Ties the numbers in font records and theme colours to their words in RTF and their names in XML.
 * Generic code reaches the font fields through FieldTable, while the colour names also serve the
 * colour table's lookup.
 */
#pragma once

#include <array>

#include "document/model/FieldTable.h"
#include "document/model/tables/RtfFontTable.h"

namespace folioport::document {

// The last name doesn't identify an entry: "latin" stands for 1, 2, 5 and 6.
inline constexpr Code themeFonts[] = {{1, "flomajor", "latin"}, {2, "fhimajor", "latin"}, {3, "fdbmajor", "ea"},
                                      {4, "fbimajor", "cs"},    {5, "flominor", "latin"}, {6, "fhiminor", "latin"},
                                      {7, "fdbminor", "ea"},    {8, "fbiminor", "cs"}};
// The values must agree with RtfFont::FamilyCode. "auto" stands for 1, 7 and 8.
inline constexpr Code fontFamilies[] = {{1, "fnil", "auto"},      {2, "froman", "roman"},   {3, "fswiss", "swiss"},
                                        {4, "fmodern", "modern"}, {5, "fscript", "script"}, {6, "fdecor", "decorative"},
                                        {7, "ftech", "auto"},     {8, "fbidi", "auto"}};
// The values are those of RtfFont::PitchCode. There are no RTF words here, because the number
// follows "fprq".
inline constexpr Code fontPitches[] = {{0, "", "default"}, {1, "", "fixed"}, {2, "", "variable"}};

// Panose, the names and the embedded files aren't listed, so code that walks these fields has to
// handle them itself.
inline constexpr auto fontFields = std::to_array<Field<RtfFont>>({
    choice(&RtfFont::ThemeFont, themeFonts),
    value(&RtfFont::FontNumber, "f"),
    choice(&RtfFont::Family, fontFamilies).name("w:family"),
    value(&RtfFont::CharacterSet, "fcharset"),
    value(&RtfFont::Pitch, "fprq", fontPitches).name("w:pitch"),
    value(&RtfFont::CodePage, "cpg"),
});
// Must be seen before FieldTable<RtfFont> is first used, as for every specialization.
template <>
struct FieldTable<RtfFont> : TableOf<fontFields> {};

/// Theme colours from 1 on, with their names in DrawingML.
inline constexpr Code themeColors[] = {
    {1, "cmaindarkone", "dk1"},     {2, "cmainlightone", "lt1"},   {3, "cmaindarktwo", "dk2"},
    {4, "cmainlighttwo", "lt2"},    {5, "caccentone", "accent1"},  {6, "caccenttwo", "accent2"},
    {7, "caccentthree", "accent3"}, {8, "caccentfour", "accent4"}, {9, "caccentfive", "accent5"},
    {10, "caccentsix", "accent6"},  {11, "chyperlink", "hlink"},   {12, "cfollowedhyperlink", "folHlink"},
    {13, "cbackgroundone", "bg1"},  {14, "ctextone", "tx1"},       {15, "cbackgroundtwo", "bg2"},
    {16, "ctexttwo", "tx2"}};

}  // namespace folioport::document
