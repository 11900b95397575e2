#pragma once

#include <QPersistentModelIndex>
#include <QTimer>
#include <optional>

#include "app/mediacontrols/lists/items/TDynamicListItem.h"
#include "app/mediacontrols/lists/items/TStaticListView.h"

namespace folioport::mediacontrols {

/// A list that plays the animation of the item under the pointer.
class TDynamicListView : public TStaticListView {
public:
    explicit TDynamicListView(QWidget* parent = nullptr);

protected:
    std::shared_ptr<TStaticListItem> CreateListItem() override;
    /// Pictures that were missing may be rendered now.
    void LargeImagesChange() override;
    /// All pictures are rendered anew when they are next seen.
    void invalidateImages();

    bool viewportEvent(QEvent* event) override;
    void changeEvent(QEvent* event) override;
    void hideEvent(QHideEvent* event) override;
    void updateGeometries() override;
    void scrollContentsBy(int dx, int dy) override;

private:
    void setPointer(std::optional<QPoint> pointer);
    void followPointer();
    void OnTimer();
    TDynamicListItem* hotItem() { return static_cast<TDynamicListItem*>(GetItem(hot_.row())); }

    QTimer timer_;  // runs while an item is hot
    QPersistentModelIndex hot_;
    std::optional<QPoint> pointer_;  // while it is inside
};

}  // namespace folioport::mediacontrols
