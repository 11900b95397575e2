/*
 * Keeps an item's texts and picture and calls ItemChange() when caption, sub-items or picture are
 * set. The private Picture subscribes to the shared graphic container, so that a change inside the
 * graphic reaches ItemChange() too.
 */
#include "app/itemview/model/UcpStandardListItem.h"

namespace folioport::itemview {

struct UcpStandardListItem::Picture : UcpGraphicEvents {
    Picture(UcpItem& owner, std::shared_ptr<UcpGraphicContainer> shown) : item(owner), container(std::move(shown)) {
        container->subscribe(*this);
    }
    void GraphicChange() override { item.ItemChange(); }

    UcpItem& item;
    std::shared_ptr<UcpGraphicContainer> container;
};

UcpStandardListItem::UcpStandardListItem(const QString& caption) : caption_(caption) {}

// Defined here because the unique_ptr needs the complete Picture to delete it.
UcpStandardListItem::~UcpStandardListItem() = default;

void UcpStandardListItem::SetCaption(const QString& caption) {
    if (caption == caption_) return;
    caption_ = caption;
    ItemChange();
}

void UcpStandardListItem::SetSubItems(const QStringList& subItems) {
    subItems_ = subItems;
    ItemChange();
}

std::shared_ptr<UcpGraphicContainer> UcpStandardListItem::GraphicContainer() const {
    return picture_ ? picture_->container : nullptr;
}

void UcpStandardListItem::SetGraphicContainer(std::shared_ptr<UcpGraphicContainer> container) {
    // Setting the same container again keeps the present subscription.
    if (container == GraphicContainer()) return;
    picture_ = container ? std::make_unique<Picture>(*this, std::move(container)) : nullptr;
    ItemChange();
}

}  // namespace folioport::itemview
