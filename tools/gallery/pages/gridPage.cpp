#include <QLocale>

#include "app/itemview/groups/UcpSelectedItemsGrouped.h"
#include "app/itemview/groups/UcpStandardGroup.h"
#include "app/itemview/groups/UcpStandardGroupHeaderView.h"
#include "app/itemview/groups/UcpStandardGroups.h"
#include "app/itemview/model/UcpStandardListItem.h"
#include "app/itemview/views/UcpStandardListItemView.h"
#include "app/itemview/views/UcpWrappedLineView.h"
#include "tools/gallery/pages/ItemPage.h"
#include "tools/gallery/samples.h"

namespace folioport::tools {
namespace {

using namespace itemview;

constexpr int photos = 40;  // so many are drawn; items share them
constexpr QSize photoSize(151, 100);

/// Photos, a month in a group.
class GridPage : public ItemPage {
public:
    GridPage() : GridPage(new UcpWrappedLineView, new UcpStandardListItemView) {}
    ~GridPage() override { groups_.clear(); }

private:
    GridPage(UcpWrappedLineView* view, UcpStandardListItemView* itemView)
        : ItemPage(view, itemView, new UcpStandardListCollection),
          view_(view),
          header_(new UcpStandardGroupHeaderView(this)) {
        view->SetItemWidth(163);
        view->SetItemHeight(130);
        view->SetItemSpacing(6);
        view->SetLineSpacing(6);
        view->SetShowInGroups(true);
        view->SetGroupHeaderHeight(28);
        view->SetGroupBeforeSpacing(6);
        view->SetGroupHeaderView(header_);
        view->GetSelectedItems()->SetMultiSelect(true);
        header_->SetSkinDataName("UcpItemView");
        itemView->SetLayout(UcpLayout::lThumbText);
        itemView->SetThumbAlignment(UcpThumbAlignment::taThumbTop);
        itemView->SetThumbSize(108);
        itemView->SetCaptionAlignment(TAlignment::taCenter);
    }

    UcpItem* makeItem(int number) override {
        auto* item =
            new UcpStandardListItem(number % 7 == 3 ? QStringLiteral("Morning over the hills near %1").arg(number)
                                                    : QStringLiteral("IMG_%1").arg(1000 + number));
        auto& photo = photos_[static_cast<std::size_t>(number % photos)];
        if (!photo) photo = std::make_shared<UcpGraphicContainer>(samplePhoto(number, photoSize, devicePixelRatioF()));
        item->SetGraphicContainer(photo);
        return item;
    }

    void itemsMade() override {
        auto* groups = static_cast<UcpStandardGroups*>(collection_->GetGroups());
        groups_.clear();
        const int size = std::max(collection_->GetCount() / 1000, 9);
        for (int index = 0; index < collection_->GetCount(); ++index) {
            if (index % size == 0) {
                const int month = static_cast<int>(groups_.size());
                groups_.push_back(std::make_unique<UcpStandardGroup>());
                groups_.back()->SetCaption(
                    QStringLiteral("%1 %2").arg(QLocale::c().monthName(12 - month % 12)).arg(2026 - month / 12));
                groups->Add(groups_.back().get());
            }
            groups_.back()->Add(collection_->GetItem(index));
        }
    }

    QPoint pointOf(int index) override { return view_->GetItemRectGrouped({index, 0}).center(); }
    QPoint besideItems() override { return view_->GetItemRectGrouped({0, 0}).topLeft() - QPoint(4, 3); }

    std::vector<Scene> scenes() override {
        auto scenes = ItemPage::scenes();
        scenes.push_back({"collapsed", [this] {
                              selectSome();
                              groups_[1]->SetExpanded(false);
                          }});
        return scenes;
    }

    UcpWrappedLineView* view_;
    UcpStandardGroupHeaderView* header_;
    std::vector<std::unique_ptr<UcpStandardGroup>> groups_;
    std::array<std::shared_ptr<UcpGraphicContainer>, photos> photos_;
};

}  // namespace

std::unique_ptr<GalleryPage> makeGridPage() { return std::make_unique<GridPage>(); }

}  // namespace folioport::tools
