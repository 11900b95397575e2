#include "app/itemview/model/UcpStandardListItem.h"

namespace folioport::itemview {

void UcpStandardListItem::SetCaption(const QString& caption) {
    if (caption == caption_) return;
    caption_ = caption;
    ItemChange();
}

void UcpStandardListItem::SetSubItems(const QStringList& subItems) {
    subItems_ = subItems;
    ItemChange();
}

void UcpStandardListItem::SetGraphicContainer(std::shared_ptr<UcpGraphicContainer> container) {
    if (container == graphicContainer_) return;
    graphicContainer_ = std::move(container);
    graphicChanges_ = graphicContainer_ ? graphicContainer_->subscribe(*this) : Subscription();
    ItemChange();
}

}  // namespace folioport::itemview
