/*
 * Ties the members of four list structures to the RTF control words that carry them, in tables
 * built at compile time. Rows made with value() or flag() name their word outright, while those
 * made with choice() take it from a table of codes. Some rows also name a WordprocessingML element
 * for the same property.
 */
#pragma once

#include <array>

#include "components/rtf/model/tables/RtfListTable.h"
#include "components/rtf/model/text/RtfOldList.h"
#include "components/rtf/words/Field.h"

namespace folioport {

// Number, control word and name of each value. The words are empty because the number follows a
// shared word: centred is \leveljc1 in RTF and "center" in w:lvlJc.
inline constexpr Code levelAlignments[] = {{0, "", "left"}, {1, "", "center"}, {2, "", "right"}};
inline constexpr Code levelFollows[] = {{0, "", "tab"}, {1, "", "space"}, {2, "", "nothing"}};

/// The number format goes out as `\levelnfcn` too, the alignment as `\leveljcn`: programs read the one or the other.
inline constexpr auto listLevelFields = std::to_array<Field<RtfListLevelProperty>>({
    value(&RtfListLevelProperty::Format, "levelnfc"),
    flag(&RtfListLevelProperty::Tentative, "lvltentative"),
    value(&RtfListLevelProperty::Alignment, "leveljc", levelAlignments).name("w:lvlJc"),
    value(&RtfListLevelProperty::Follow, "levelfollow", levelFollows).name("w:suff"),
    value(&RtfListLevelProperty::Start, "levelstartat").number("w:start"),
    value(&RtfListLevelProperty::NoRestart, "levelnorestart"),
    value(&RtfListLevelProperty::Legal, "levellegal"),
    value(&RtfListLevelProperty::Picture, "levelpicture").number("w:lvlPicBulletId"),
    value(&RtfListLevelProperty::FirstIndent, "fi"),
    value(&RtfListLevelProperty::LeftIndent, "li"),
    value(&RtfListLevelProperty::StartIndent, "lin"),
});

inline constexpr auto listFields = std::to_array<Field<RtfListProperty>>({
    value(&RtfListProperty::TemplateId, "listtemplateid"),
    flag(&RtfListProperty::Simple, "listsimple"),
    flag(&RtfListProperty::Hybrid, "listhybrid"),
    value(&RtfListProperty::ListId, "listid"),
});

// The word listid is in listFields too, so the word alone doesn't tell which structure it belongs
// to.
inline constexpr auto listOverrideFields = std::to_array<Field<RtfListOverrideProperty>>({
    value(&RtfListOverrideProperty::ListId, "listid"),
    value(&RtfListOverrideProperty::Index, "ls"),
});

// Here the word itself is the value: pnlvlblt means 1.
inline constexpr Code oldListKinds[] = {{1, "pnlvlblt", ""}};
// These count from 1, but levelAlignments from 0: centred is 2 here and 1 there, so the numbers
// can't be exchanged.
inline constexpr Code oldListAlignments[] = {{1, "pnql", "left"}, {2, "pnqc", "center"}, {3, "pnqr", "right"}};

inline constexpr auto oldListFields = std::to_array<Field<RtfOldList>>({
    choice(&RtfOldList::LevelKind, oldListKinds),
    choice(&RtfOldList::Alignment, oldListAlignments),
    value(&RtfOldList::LeftIndent, "pnindent"),
});

}  // namespace folioport
