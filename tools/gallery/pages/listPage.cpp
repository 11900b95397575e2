#include "app/itemview/model/UcpSelectedItems.h"
#include "app/itemview/model/UcpStandardListItem.h"
#include "app/itemview/views/UcpStackView.h"
#include "app/itemview/views/UcpStandardListItemView.h"
#include "tools/gallery/pages/ItemPage.h"
#include "tools/gallery/samples.h"

namespace folioport::tools {
namespace {

using namespace itemview;

/// Documents, one in a row.
class ListPage : public ItemPage {
public:
    ListPage() : ListPage(new UcpStackView, new UcpStandardListItemView) {}

private:
    ListPage(UcpStackView* view, UcpStandardListItemView* itemView)
        : ItemPage(view, itemView, new UcpStandardListCollection) {
        view->SetItemHeight(44);
        view->SetLineSpacing(2);
        view->GetSelectedItems()->SetMultiSelect(true);
        itemView->SetLayout(UcpLayout::lThumbText);
        itemView->SetThumbSize(40);
    }

    UcpItem* makeItem(int number) override {
        const SampleFile file = sampleFile(number);
        auto* item = new UcpStandardListItem(file.name);
        item->SetHint(QStringLiteral("%1\n%2 KB").arg(file.kind).arg(file.kilobytes));
        auto& picture = pictures_[static_cast<std::size_t>(number) % pictures_.size()];
        if (!picture)
            picture = std::make_shared<UcpGraphicContainer>(samplePage(number, {25, 36}, devicePixelRatioF()));
        item->SetGraphicContainer(picture);
        return item;
    }
    QPoint besideItems() override { return {4, 4}; }

    std::array<std::shared_ptr<UcpGraphicContainer>, 12> pictures_;
};

}  // namespace

std::unique_ptr<GalleryPage> makeListPage() { return std::make_unique<ListPage>(); }

}  // namespace folioport::tools
