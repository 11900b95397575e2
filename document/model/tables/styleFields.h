#pragma once

#include <array>

#include "document/model/FieldTable.h"
#include "document/model/tables/RtfStyleTable.h"

namespace folioport::document {

/// In the order of a style sheet entry. Styles refer to each other by
/// number in RTF and by id in WordprocessingML.
inline constexpr auto styleFields = std::to_array<Field<RtfStyle>>({
    field(&RtfStyle::StyleNumber),
    value(&RtfStyle::BasedOn, "sbasedon"),
    value(&RtfStyle::Next, "snext"),
    flag(&RtfStyle::Hidden, "shidden").onOff("w:hidden"),
    value(&RtfStyle::Link, "slink"),
    flag(&RtfStyle::Locked, "slocked").onOff("w:locked"),
    flag(&RtfStyle::Personal, "spersonal").onOff("w:personal"),
    flag(&RtfStyle::Compose, "scompose").onOff("w:personalCompose"),
    flag(&RtfStyle::Reply, "sreply").onOff("w:personalReply"),
    flag(&RtfStyle::SemiHidden, "ssemihidden").onOff("w:semiHidden"),
    flag(&RtfStyle::Primary, "sqformat").onOff("w:qFormat"),
    value(&RtfStyle::Priority, "spriority").number("w:uiPriority"),
    flag(&RtfStyle::UnhideWhenUsed, "sunhideused").onOff("w:unhideWhenUsed"),
});
template <>
struct FieldTable<RtfStyle> : TableOf<styleFields> {};

}  // namespace folioport::document
