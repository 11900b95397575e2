#pragma once

#include <array>
#include <string>

#include "document/model/FieldTable.h"
#include "document/model/properties/RtfInformation.h"

namespace folioport::document {

/// A text of the document information: its RTF group, and its element in the core properties.
struct InformationText {
    std::string RtfInformation::*member;
    std::string_view word;
    std::string_view element;
};
struct InformationTime {
    RtfTime RtfInformation::*member;
    std::string_view word;
};

inline constexpr auto informationTexts = std::to_array<InformationText>({
    {&RtfInformation::Title, "title", "dc:title"},
    {&RtfInformation::Subject, "subject", "dc:subject"},
    {&RtfInformation::Author, "author", "dc:creator"},
    {&RtfInformation::Manager, "manager", ""},
    {&RtfInformation::Company, "company", ""},
    {&RtfInformation::Operator, "operator", ""},
    {&RtfInformation::Category, "category", ""},
    {&RtfInformation::Keywords, "keywords", "cp:keywords"},
    {&RtfInformation::Comment, "comment", "dc:description"},
    {&RtfInformation::DocumentComment, "doccomm", ""},
    {&RtfInformation::HyperlinkBase, "hlinkbase", ""},
});

inline constexpr auto informationTimes = std::to_array<InformationTime>({
    {&RtfInformation::CreationTime, "creatim"},
    {&RtfInformation::RevisionTime, "revtim"},
    {&RtfInformation::PrintTime, "printim"},
    {&RtfInformation::BackupTime, "buptim"},
});

/// Each is a group of its own in RTF, and an element with text in the extended properties.
inline constexpr auto informationFields = std::to_array<Field<RtfInformation>>({
    value(&RtfInformation::Version, "version"),
    value(&RtfInformation::InternalVersion, "vern"),
    value(&RtfInformation::EditingMinutes, "edmins").number("TotalTime", ""),
    value(&RtfInformation::Pages, "nofpages").number("Pages", ""),
    value(&RtfInformation::Words, "nofwords").number("Words", ""),
    value(&RtfInformation::Characters, "nofchars").number("Characters", ""),
    value(&RtfInformation::CharactersWithSpaces, "nofcharsws").number("CharactersWithSpaces", ""),
    value(&RtfInformation::DocumentId, "id"),
});
template <>
struct FieldTable<RtfInformation> : TableOf<informationFields> {};

inline constexpr auto timeFields = std::to_array<Field<RtfTime>>({
    value(&RtfTime::Year, "yr"),
    value(&RtfTime::Month, "mo"),
    value(&RtfTime::Day, "dy"),
    value(&RtfTime::Hour, "hr"),
    value(&RtfTime::Minute, "min"),
    value(&RtfTime::Second, "sec"),
});
template <>
struct FieldTable<RtfTime> : TableOf<timeFields> {};

}  // namespace folioport::document
