/*
 * Builds and copies the repaint request for a single item.
 */
#include "app/itemview/container/UcpInvalidateInfoItem.h"

namespace folioport::itemview {

std::unique_ptr<UcpInvalidateInfoItem> UcpInvalidateInfoItem::Create(int index, const QRect& rect) {
    if (index < 0 || rect.isEmpty()) return nullptr;
    auto info = std::make_unique<UcpInvalidateInfoItem>(rect);
    // The inherited constructor takes only the region and leaves the index at -1, so it is set
    // afterwards.
    info->index_ = index;
    return info;
}

std::unique_ptr<UcpInvalidateInfo> UcpInvalidateInfoItem::Clone() const {
    return std::make_unique<UcpInvalidateInfoItem>(*this);
}

}  // namespace folioport::itemview
