#pragma once

#include <functional>
#include <memory>
#include <vector>

#include "app/mediacontrols/lists/effects/TVideoComposeListItem.h"
#include "app/mediacontrols/lists/items/TDynamicListView.h"
#include "app/mediacontrols/lists/rendering/ImageCompose3.h"
#include "app/mediacontrols/lists/rendering/RarivAriderudaz.h"

namespace folioport::mediacontrols {

/// The effects of a catalogue, shown between the first two of LargeImages. Items are made when they are first needed.
class TVideoComposeListView : public TDynamicListView {
public:
    explicit TVideoComposeListView(QWidget* parent = nullptr,
                                   std::unique_ptr<IImageCompose3> compose = std::make_unique<ImageCompose3>(),
                                   std::unique_ptr<IRarivAriderudaz> transforms = std::make_unique<RarivAriderudaz>());

    int GetCategoriesCount() const;
    QString GetCategoryName(int category) const;
    int GetEffectsCount(int category) const;
    QString GetEffectName(int category, int effect) const;
    int GetEffectID(int category, int effect) const;

    /// Shows a category, or all for a negative one.
    void Fill(int category);
    /// An entry for the list; SetItemsCount shows it.
    void AddItem(const QString& name, int id);
    using TStaticListView::SetItemsCount;
    void Clear() override;

    /// An item has been made.
    std::function<void(TVideoComposeListView* Sender, TVideoComposeListItem* Item)> OnData;

protected:
    std::shared_ptr<TStaticListItem> CreateListItem() override;
    void OwnerDataFetch(TStaticListItem& item, int index) override;
    void LargeImagesChange() override;

private:
    friend class TVideoComposeListItem;
    // Items are numbered as their entries.
    using TStaticListView::DeleteItem;
    using TStaticListView::InsertItem;

    struct ComposeItem {
        QString name;
        int effectID = -1;
        double startProgress = 0.21, defaultProgress = 0.21;
    };

    /// Null when it can't be rendered.
    QImage preview(const TVideoComposeListItem& item);

    std::unique_ptr<IImageCompose3> compose_;
    std::unique_ptr<IRarivAriderudaz> transforms_;
    QImage firstFrame_, secondFrame_;
    std::vector<ComposeItem> effects_;
};

}  // namespace folioport::mediacontrols
