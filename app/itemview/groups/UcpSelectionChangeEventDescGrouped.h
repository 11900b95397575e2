#pragma once

#include "app/itemview/groups/UcpGroupedItemInfo.h"
#include "app/itemview/model/UcpSelectionChangeEventDesc.h"

namespace folioport::itemview {

/// The selection or the focus has changed in the groups. The position is (-1, -1) for `sckClear` and `sckSelectAll`.
class UcpSelectionChangeEventDescGrouped : public UcpEventDescription {
public:
    UcpSelectionChangeEventDescGrouped(UcpGroupedItemInfo info, UcpSelectionChangeKind kind) : Info(info), Kind(kind) {}

    UcpGroupedItemInfo Info;
    UcpSelectionChangeKind Kind;
};

}  // namespace folioport::itemview
