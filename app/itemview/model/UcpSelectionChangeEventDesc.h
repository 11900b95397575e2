#pragma once

#include <cstdint>

#include "app/itemview/model/UcpEventDescription.h"

namespace folioport::itemview {

enum class UcpSelectionChangeKind : std::uint8_t { sckSelect, sckDeselect, sckClear, sckSelectAll, sckFocus };

/// The selection or the focus has changed. The index is -1 for `sckClear` and `sckSelectAll`.
class UcpSelectionChangeEventDesc : public UcpEventDescription {
public:
    UcpSelectionChangeEventDesc(int index, UcpSelectionChangeKind kind) : Index(index), Kind(kind) {}

    int Index;
    UcpSelectionChangeKind Kind;
};

}  // namespace folioport::itemview
