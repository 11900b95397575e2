#pragma once

#include "app/itemview/container/UcpInvalidateInfo.h"
#include "app/itemview/groups/UcpGroupedItemInfo.h"

namespace folioport::itemview {

/// The repainting of one item in a group.
class UcpInvalidateInfoItemGrouped : public UcpInvalidateInfo {
public:
    using UcpInvalidateInfo::UcpInvalidateInfo;
    /// None for a position with a negative index, or an empty rectangle.
    static std::unique_ptr<UcpInvalidateInfoItemGrouped> Create(UcpGroupedItemInfo info, const QRect& rect);

    std::unique_ptr<UcpInvalidateInfo> Clone() const override;
    UcpGroupedItemInfo Info() const { return info_; }

private:
    UcpGroupedItemInfo info_;
};

}  // namespace folioport::itemview
