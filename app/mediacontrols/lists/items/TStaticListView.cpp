/*
 * Builds a list on QListView whose items can be made on demand. SetItemsCount adds rows without
 * items, and GetItem fills a row when painting or a caller first needs it, through CreateListItem
 * and OwnerDataFetch, which derived views override. Image lists and the skin are subscribed to,
 * and a change of images lays the list out again. BeginUpdate and EndUpdate nest by a count, so
 * they must be called in pairs.
 */
#include "app/mediacontrols/lists/items/TStaticListView.h"

#include <QScrollBar>
#include <algorithm>
#include <utility>

#include "app/controls/SkinStyle.h"
#include "app/mediacontrols/lists/items/TStaticListDelegate.h"
#include "app/mediacontrols/timeline/items/KeepDeleted.h"

namespace folioport::mediacontrols {

TStaticListView::TStaticListView(QWidget* parent)
    : QListView(parent),
      model_(new TStaticListModel(*this)),
      large_([this] {
          // The hook runs before the layout, so a derived view has taken over the new pictures by
          // then.
          LargeImagesChange();
          arrange();
      }),
      small_([this] {
          SmallImagesChange();
          arrange();
      }) {
    for (QWidget* widget : {static_cast<QWidget*>(this), static_cast<QWidget*>(verticalScrollBar()),
                            static_cast<QWidget*>(horizontalScrollBar())})
        widget->setStyle(controls::SkinStyle::shared());
    setItemDelegate(new TStaticListDelegate(*this));
    setModel(model_);
    // Holds because sizeHint ignores the index; Qt needn't measure every row of a long list.
    setUniformItemSizes(true);
    setVerticalScrollMode(ScrollPerPixel);
    setHorizontalScrollMode(ScrollPerPixel);
    arrange();
}

TStaticListView::~TStaticListView() = default;

TStaticListItem* TStaticListView::GetItem(int index) {
    if (index < 0 || index >= GetCount()) return nullptr;
    // Looks the row up anew each time, as the calls below can change the items.
    const auto present = [&] { return items()[static_cast<std::size_t>(index)].get(); };
    if (TStaticListItem* item = present()) return item;
    const KeepDeleted keepDeleted;
    const auto item = CreateListItem();
    // Stored before it is filled, so a GetItem for the same row from within OwnerDataFetch finds
    // this item instead of making another without end.
    model_->fetched(index, item);
    OwnerDataFetch(*item, index);
    // Filling may run a handler that removes or shifts rows. The item is returned only if it still
    // stands at this index.
    return index < GetCount() && present() == item.get() ? item.get() : nullptr;
}

TStaticListItem* TStaticListView::InsertItem(int index, const QString& caption) {
    const auto item = CreateListItem();
    item->SetCaption(caption);
    insertItems(index, {item});
    return item.get();
}

void TStaticListView::insertItems(int index, TStaticListModel::Items items) {
    // A negative index or one past the end appends: in a list of 5, both -1 and 9 become 5.
    model_->insert(index < 0 ? GetCount() : std::min(index, GetCount()), std::move(items));
}

void TStaticListView::SetItemsCount(int count) {
    if (count < 0) return;
    // Going from 10 to 4 removes six rows, starting at row 4.
    if (count < GetCount()) return model_->remove(count, GetCount() - count);
    // The new rows hold null pointers. An unchanged count inserts nothing.
    model_->insert(GetCount(), TStaticListModel::Items(static_cast<std::size_t>(count - GetCount())));
}

void TStaticListView::DeleteItem(int index) {
    if (index >= 0 && index < GetCount()) model_->remove(index, 1);
}

void TStaticListView::Clear() { model_->remove(0, GetCount()); }

void TStaticListView::BeginUpdate() {
    // Only the outermost call switches painting off, and only its matching EndUpdate switches it
    // on again.
    if (updateCount_++ == 0) setUpdatesEnabled(false);
}

void TStaticListView::EndUpdate() {
    // A surplus call does nothing and can't make the count negative.
    if (updateCount_ > 0 && --updateCount_ == 0) setUpdatesEnabled(true);
}

std::shared_ptr<TStaticListItem> TStaticListView::CreateListItem() { return std::make_shared<TStaticListItem>(*this); }

void TStaticListView::SetViewStyle(TViewStyle style) {
    if (std::exchange(viewStyle_, style) != style) arrange();
}

void TStaticListView::SetShowCaption(bool shows) {
    if (std::exchange(showsCaption_, shows) != shows) arrange();
}

void TStaticListView::SetIconBorder(bool hasBorder) {
    if (std::exchange(hasIconBorder_, hasBorder) != hasBorder) viewport()->update();
}

void TStaticListView::SetHideSelection(bool hides) {
    if (std::exchange(hidesSelection_, hides) != hides) viewport()->update();
}

void TStaticListView::SetRowSelect(bool selects) {
    if (std::exchange(selectsRow_, selects) != selects) viewport()->update();
}

void TStaticListView::SetLargeImages(ImageList* images) { large_.set(images); }
void TStaticListView::SetSmallImages(ImageList* images) { small_.set(images); }

void TStaticListView::ImageLink::set(ImageList* list) {
    if (list == images) return;
    images = list;
    // Replaces the subscription to the former list. changed comes last, so that its callback meets
    // the new state.
    subscription = list ? list->subscribe(*this) : Subscription();
    changed();
}

void TStaticListView::arrange() {
    // Goes first, because a new view mode brings its own defaults for properties not yet set; icon
    // mode, for one, would let the user drag items about.
    setViewMode(viewStyle_ == vsIcon ? IconMode : ListMode);
    setMovement(Static);
    setResizeMode(Adjust);
    // A list runs down and wraps into columns, a report is a single column, and the icon styles
    // run in rows.
    setFlow(viewStyle_ == vsList || viewStyle_ == vsReport ? TopToBottom : LeftToRight);
    setWrapping(viewStyle_ != vsReport);
    scheduleDelayedItemsLayout();
    viewport()->update();
}

void TStaticListView::SetSkinData(controls::Skin* skin) {
    skin_ = skin;
    skinSubscription_ = skin ? skin->subscribe(*this) : Subscription();
    ChangeSkinData();
}

// Without a skin, an empty palette lets the widget inherit its colours again.
void TStaticListView::ChangeSkinData() { setPalette(skin_ ? skin_->palette() : QPalette()); }

}  // namespace folioport::mediacontrols
