#include "tools/gallery/pages/ItemPage.h"

#include <QTest>
#include <QVBoxLayout>

namespace folioport::tools {

using namespace itemview;

ItemPage::ItemPage(UcpView* view, UcpItemView* itemView, UcpStandardListCollection* collection)
    : container_(new UcpContainer), collection_(collection), view_(view), itemView_(itemView) {
    auto* layout = new QVBoxLayout(this);
    layout->setContentsMargins(0, 0, 0, 0);
    layout->addWidget(container_);
    setFocusProxy(container_);
    view->setParent(this);
    itemView->setParent(this);
    collection->setParent(this);
    collection->SetAllowItemsDestroying(true);
    view->SetAllowActivatedItemState(true);
    for (auto* part : {&view->ItemsOffsets()}) part->Left = part->Top = part->Right = part->Bottom = 8;
    container_->SetView(view);
    container_->SetItemView(itemView);
    container_->SetCollection(collection);
    view->SetSkinDataName("UcpItemView");
    itemView->SetSkinDataName("UcpItemView");
}

void ItemPage::setSkin(controls::Skin* skin) { container_->SetSkinData(skin); }

void ItemPage::setItemCount(int count) {
    collection_->BeginUpdate();
    collection_->Clear();
    for (int number = 0; number < count; ++number) collection_->Add(makeItem(number));
    itemsMade();
    collection_->EndUpdate();
}

QPoint ItemPage::pointOf(int index) { return view_->GetItemRect(index).center(); }

std::vector<GalleryPage::Scene> ItemPage::scenes() {
    return {
        {"selected", [this] { selectSome(); }}, {"band", [this] { drawBand(); }}, {"disabled", [this] {
                                                                                       rest();
                                                                                       container_->setEnabled(false);
                                                                                   }}};
}

void ItemPage::selectSome() {
    rest();
    QTest::mouseClick(container_, Qt::LeftButton, {}, pointOf(1));
    QTest::mouseClick(container_, Qt::LeftButton, Qt::ControlModifier, pointOf(2));
    QTest::mouseMove(container_, pointOf(4));
}

void ItemPage::drawBand() {
    rest();
    QTest::mousePress(container_, Qt::LeftButton, {}, besideItems());
    QTest::mouseMove(container_, pointOf(1));
}

void ItemPage::rest() {
    QTest::mouseRelease(container_, Qt::LeftButton, {}, pointOf(1));
    container_->setEnabled(true);
    container_->setFocus();
}

}  // namespace folioport::tools
