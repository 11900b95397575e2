/*
 * Makes and copies the request to repaint one item of a group. Create() sets the position after
 * construction, because the inherited constructors know nothing of it.
 */
#include "app/itemview/groups/UcpInvalidateInfoItemGrouped.h"

namespace folioport::itemview {

std::unique_ptr<UcpInvalidateInfoItemGrouped> UcpInvalidateInfoItemGrouped::Create(UcpGroupedItemInfo info,
                                                                                   const QRect& rect) {
    if (info.ItemIndex < 0 || info.GroupIndex < 0 || rect.isEmpty()) return nullptr;
    auto created = std::make_unique<UcpInvalidateInfoItemGrouped>(rect);
    created->info_ = info;
    return created;
}

// Copying the whole object takes `info_` along with the rectangle.
std::unique_ptr<UcpInvalidateInfo> UcpInvalidateInfoItemGrouped::Clone() const {
    return std::make_unique<UcpInvalidateInfoItemGrouped>(*this);
}

}  // namespace folioport::itemview
