/*
 * Maps the members of list levels, lists, list overrides and old paragraph numbering to RTF words
 * and, in some rows, to WordprocessingML names. Each Field array describes one record, and the
 * FieldTable specialisation behind it lets generic code find the array by the record's type. The
 * Code arrays pair a stored number with its names.
 */
#pragma once

#include <array>

#include "document/model/FieldTable.h"
#include "document/model/tables/RtfListTable.h"
#include "document/model/text/RtfOldList.h"

namespace folioport::document {

// Counts from 0, while oldListAlignments counts from 1 as RtfOldList::AlignmentCode does: 1 is
// "center" here but "left" there.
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
// Must be visible before the first use of FieldTable for this record, since a specialisation can't
// follow an instantiation.
template <>
struct FieldTable<RtfListLevelProperty> : TableOf<listLevelFields> {};

inline constexpr auto listFields = std::to_array<Field<RtfListProperty>>({
    value(&RtfListProperty::TemplateId, "listtemplateid"),
    flag(&RtfListProperty::Simple, "listsimple"),
    flag(&RtfListProperty::Hybrid, "listhybrid"),
    value(&RtfListProperty::ListId, "listid"),
});
template <>
struct FieldTable<RtfListProperty> : TableOf<listFields> {};

// "listid" is a word of lists and of overrides, so it names a member only together with the
// record's type.
inline constexpr auto listOverrideFields = std::to_array<Field<RtfListOverrideProperty>>({
    value(&RtfListOverrideProperty::ListId, "listid"),
    value(&RtfListOverrideProperty::Index, "ls"),
});
template <>
struct FieldTable<RtfListOverrideProperty> : TableOf<listOverrideFields> {};

// The 1 is the number that RtfOldList::IsBullet tests for.
inline constexpr Code oldListKinds[] = {{1, "pnlvlblt", ""}};
inline constexpr Code oldListAlignments[] = {{1, "pnql", "left"}, {2, "pnqc", "center"}, {3, "pnqr", "right"}};

// FirstIndent, TextBefore and CharProperty have no row, so going through this table doesn't reach
// them.
inline constexpr auto oldListFields = std::to_array<Field<RtfOldList>>({
    choice(&RtfOldList::LevelKind, oldListKinds),
    choice(&RtfOldList::Alignment, oldListAlignments),
    value(&RtfOldList::LeftIndent, "pnindent"),
});
template <>
struct FieldTable<RtfOldList> : TableOf<oldListFields> {};

}  // namespace folioport::document
