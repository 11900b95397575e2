#pragma once

#include "app/itemview/container/UcpContainer.h"
#include "app/itemview/container/UcpItemView.h"
#include "app/itemview/container/UcpView.h"
#include "app/itemview/model/UcpStandardListCollection.h"
#include "tools/gallery/GalleryPage.h"

namespace folioport::tools {

/// A page with one container. Whoever derives from it says what the items are and where they stand.
class ItemPage : public GalleryPage {
public:
    void setSkin(controls::Skin* skin) override;
    void setItemCount(int count) override;
    std::vector<Scene> scenes() override;

protected:
    /// The page becomes the owner of all three.
    ItemPage(itemview::UcpView* view, itemview::UcpItemView* itemView, itemview::UcpStandardListCollection* collection);

    virtual itemview::UcpItem* makeItem(int number) = 0;
    /// The collection has its items.
    virtual void itemsMade() {}
    /// A point of an item where a click hits it.
    virtual QPoint pointOf(int index);
    /// From where a rubber band can start: no item is there.
    virtual QPoint besideItems() = 0;

    void selectSome();
    void drawBand();
    /// As it was before any scene.
    void rest();

    itemview::UcpContainer* const container_;
    itemview::UcpStandardListCollection* const collection_;

private:
    itemview::UcpView* const view_;
    itemview::UcpItemView* const itemView_;
};

}  // namespace folioport::tools
