/*
 * Shows numbered document pages as thumbnails in lines that wrap. The base page makes the items
 * through makeItem without pictures, and the item view draws each picture only when its item is
 * first painted, so a long document costs little until it is scrolled.
 */
#include "app/itemview/model/UcpStandardListItem.h"
#include "app/itemview/views/UcpStandardListItemView.h"
#include "app/itemview/views/UcpWrappedLineView.h"
#include "tools/gallery/pages/ItemPage.h"
#include "tools/gallery/samples.h"

namespace folioport::tools {
namespace {

using namespace itemview;

/// Draws a page's picture when it is first seen.
class PageThumbnails : public UcpStandardListItemView {
public:
    // Stores the picture in the item, so the next drawing finds it and goes straight to the base
    // class. The cast holds because makeItem creates nothing but UcpStandardListItem.
    void DrawItem(UcpItem* item, UcpDrawDescriptor* descriptor, UcpItemStateFlags state) override {
        auto* page = static_cast<UcpStandardListItem*>(item);
        if (!page->GraphicContainer())
            page->SetGraphicContainer(std::make_shared<UcpGraphicContainer>(
                samplePage(page->GetIndex(), {132, 187}, Container()->devicePixelRatioF())));
        UcpStandardListItemView::DrawItem(item, descriptor, state);
    }
};

/// The pages of a document, as the window's preview shows them.
class StripPage : public ItemPage {
public:
    // Passes on to the private constructor, so that the new view and item view have names there
    // and can be set up after the base has them.
    StripPage() : StripPage(new UcpWrappedLineView, new PageThumbnails) {}

private:
    StripPage(UcpWrappedLineView* view, PageThumbnails* pages) : ItemPage(view, pages, new UcpStandardListCollection) {
        view->SetItemWidth(160);
        view->SetItemHeight(220);
        view->SetItemSpacing(10);
        view->SetWheelStepSize(-1);
        view->SetAllowSelectionClear(false);
        view->SetAllowDragDrop(false);
        pages->SetLayout(UcpLayout::lThumbText);
        pages->SetThumbAlignment(UcpThumbAlignment::taThumbTop);
        pages->SetThumbSize(200);
        pages->SetCaptionAlignment(TAlignment::taCenter);
    }

    // Numbers count from 0 and captions from 1, so item 0 reads "1".
    UcpItem* makeItem(int number) override { return new UcpStandardListItem(QString::number(number + 1)); }
    QPoint besideItems() override { return {}; }

    std::vector<Scene> scenes() override {
        auto scenes = ItemPage::scenes();
        // Comparing with a QByteArray compares the letters of the name, not addresses.
        std::erase_if(scenes, [](const Scene& scene) { return scene.name == QByteArray("band"); });
        // Goes last because it takes the skin away and no scene here puts it back.
        scenes.push_back({"plain", [this] {
                              selectSome();
                              setSkin(nullptr);
                          }});
        return scenes;
    }
};

}  // namespace

std::unique_ptr<GalleryPage> makeStripPage() { return std::make_unique<StripPage>(); }

}  // namespace folioport::tools
