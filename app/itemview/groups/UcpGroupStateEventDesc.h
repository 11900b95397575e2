#pragma once

#include <cstdint>

#include "app/itemview/model/UcpEventDescription.h"

namespace folioport::itemview {

enum class UcpStateChangeKind : std::uint8_t { ExpandedChanged, VisibleChanged };

/// A group has been expanded or collapsed, shown or hidden.
class UcpGroupStateEventDesc : public UcpEventDescription {
public:
    UcpGroupStateEventDesc(int groupIndex, UcpStateChangeKind kind) : GroupIndex(groupIndex), Kind(kind) {}

    int GroupIndex;
    UcpStateChangeKind Kind;
};

}  // namespace folioport::itemview
