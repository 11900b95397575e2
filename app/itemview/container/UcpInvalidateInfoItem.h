#pragma once

#include "app/itemview/container/UcpInvalidateInfo.h"

namespace folioport::itemview {

/// The repainting of one item.
class UcpInvalidateInfoItem : public UcpInvalidateInfo {
public:
    using UcpInvalidateInfo::UcpInvalidateInfo;
    /// None for a negative index or an empty rectangle.
    static std::unique_ptr<UcpInvalidateInfoItem> Create(int index, const QRect& rect);

    std::unique_ptr<UcpInvalidateInfo> Clone() const override;
    int Index() const { return index_; }

private:
    int index_ = -1;
};

}  // namespace folioport::itemview
