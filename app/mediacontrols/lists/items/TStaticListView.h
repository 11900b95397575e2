#pragma once

#include <QListView>
#include <functional>
#include <memory>

#include "app/controls/Skin.h"
#include "app/mediacontrols/ImageList.h"
#include "app/mediacontrols/lists/items/TStaticListItem.h"
#include "app/mediacontrols/lists/items/TStaticListModel.h"

namespace folioport::mediacontrols {

/// Pictures above their captions; nothing drawn; captions in columns; captions in the full width.
enum TViewStyle { vsIcon, vsSmallIcon, vsList, vsReport };

/// A list of pictures with captions. Selection, keys and scrolling are those of every Qt list.
class TStaticListView : public QListView, public controls::SkinControl {
public:
    explicit TStaticListView(QWidget* parent = nullptr);
    ~TStaticListView() override;

    int GetCount() const { return static_cast<int>(model_->items().size()); }
    /// Null for an index that doesn't exist.
    TStaticListItem* GetItem(int index);
    TStaticListItem* GetItemAt(QPoint point) { return GetItem(indexAt(point).row()); }
    /// A new item; a place beyond the end appends.
    TStaticListItem* InsertItem(int index, const QString& caption = {});
    void DeleteItem(int index);
    virtual void Clear();
    /// Nothing is drawn in between. They nest.
    void BeginUpdate();
    void EndUpdate();

    TViewStyle ViewStyle() const { return viewStyle_; }
    void SetViewStyle(TViewStyle style);
    bool ShowCaption() const { return showsCaption_; }
    void SetShowCaption(bool shows);
    /// Frames the pictures of items that aren't drawn selected, in the icon style.
    bool IconBorder() const { return hasIconBorder_; }
    void SetIconBorder(bool hasBorder);
    /// Without the focus, no item is drawn selected.
    bool HideSelection() const { return hidesSelection_; }
    void SetHideSelection(bool hides);
    /// A selection fills the whole row, in the report style.
    bool RowSelect() const { return selectsRow_; }
    void SetRowSelect(bool selects);

    /// The pictures of the icon style, and of the others. Not owned; they have to outlive their use here.
    ImageList* LargeImages() const { return large_.images; }
    void SetLargeImages(ImageList* images);
    ImageList* SmallImages() const { return small_.images; }
    void SetSmallImages(ImageList* images);
    /// Those of the present style.
    ImageList* Images() const { return viewStyle_ == vsIcon ? LargeImages() : SmallImages(); }

    controls::Skin* SkinData() const { return skin_; }
    void SetSkinData(controls::Skin* skin) override;
    void ChangeSkinData() override;

    /// An item is about to be drawn in the rectangle. The handler may draw it itself and clear DefaultDraw.
    std::function<void(TStaticListView* Sender, TStaticListItem* Item, QPainter& Canvas, const QRect& Rect,
                       bool& DefaultDraw)>
        OnCustomDrawItem;

protected:
    virtual std::shared_ptr<TStaticListItem> CreateListItem();
    /// An item of a list made by SetItemsCount is needed for the first time.
    virtual void OwnerDataFetch(TStaticListItem& /*item*/, int /*index*/) {}
    virtual void LargeImagesChange() {}
    virtual void SmallImagesChange() {}

    /// The list has so many items from now on, which are made when they are first needed.
    void SetItemsCount(int count);
    void insertItems(int index, TStaticListModel::Items items);
    const TStaticListModel::Items& items() const { return model_->items(); }
    void redraw(int index) { update(model_->index(index)); }

private:
    /// A list of pictures and who hears of its changes.
    struct ImageLink final : ImageList::Listener {
        explicit ImageLink(std::function<void()> change) : changed(std::move(change)) {}
        void set(ImageList* list);
        void imagesChanged() override { changed(); }
        void imagesDeleted() override { set(nullptr); }

        std::function<void()> changed;
        ImageList* images = nullptr;
        Subscription subscription;
    };
    void arrange();

    TStaticListModel* const model_;
    ImageLink large_, small_;
    TViewStyle viewStyle_ = vsIcon;
    bool showsCaption_ = true, hasIconBorder_ = false, hidesSelection_ = true, selectsRow_ = false;
    int updateCount_ = 0;
    controls::Skin* skin_ = nullptr;
    Subscription skinSubscription_;
};

}  // namespace folioport::mediacontrols
